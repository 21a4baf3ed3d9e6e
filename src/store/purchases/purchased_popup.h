#pragma once

struct Product;

// Tells that a product has been delivered, and where it is.
void OpenPurchased(const Product& product);
