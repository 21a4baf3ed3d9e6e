// What holds for requests of every subject: they are carried out once, several as one, and only so often.
#include "backend/subjects/requests.h"

namespace backend {
namespace {

constexpr auto kAnswerLife = std::chrono::hours(24);
constexpr size_t kMostParts = 200;
constexpr int64_t kMostTraffic = 8 << 20;  // bytes of one transaction

Json Together(Context& context, const Input& input) {
  const int64_t traffic = context.database.traffic;
  Json responses = Json::array();
  for (const Json& request : input.List("requests", kMostParts)) {
    const Input part(request);
    const Subject::Operation& operation = OperationOf(part.Text("operation"));
    if (operation.alone) Refuse(400, "BadParameter", part.Text("operation") + " can't be part of a transaction");
    responses.push_back(operation.run(context, Input(part.Object("body"))));
    if (context.database.traffic - traffic > kMostTraffic) Refuse(413, "TooLarge", "the transaction is too large");
  }
  return {{"Responses", std::move(responses)}};
}

void Sweep(Context& context) {
  context.Run("DELETE FROM answers WHERE given_at < $1", ToText(context.now - kAnswerLife));
  context.Run("DELETE FROM allowances WHERE end_at <= $1", ToText(context.now));
}

// When `who` will owe nothing more, if he does it now. Each time costs its share of the period, of which he may owe
// all.
Utc PaidAfter(Context& context, const Allowance& allowance, const std::string& who) {
  const Query row = context.Run("SELECT end_at FROM allowances WHERE name = $1 AND who = $2", allowance.name, who);
  const Utc latest = context.now + allowance.period;
  // What lies further ahead was written by a wrong clock.
  const Utc paid = std::clamp(row ? FromText(row.Text(0)) : context.now, context.now, latest) +
                   std::chrono::milliseconds(allowance.period) / allowance.times;
  if (paid > latest) Refuse(429, "TooManyRequests", "too many " + std::string(allowance.name));
  return paid;
}

const SubjectEntry kRequests({
    .name = "requests",
    .schema = {R"(
CREATE TABLE answers (player TEXT NOT NULL, id TEXT NOT NULL, given_at TEXT NOT NULL, body TEXT NOT NULL,
                      PRIMARY KEY (player, id));
CREATE INDEX answers_by_age ON answers (given_at);
CREATE TABLE allowances (name TEXT NOT NULL, who TEXT NOT NULL, end_at TEXT NOT NULL, used BIGINT NOT NULL,
                         PRIMARY KEY (name, who));
)",
               "ALTER TABLE allowances DROP COLUMN used"},
    .operations = {{.name = "transaction", .run = Together, .alone = true}},
    .sweep = Sweep,
});

}  // namespace

bool KeepAnswer(Context& context, const std::string& id, const Json& body) {
  return context
             .Run("INSERT INTO answers VALUES ($1, $2, $3, $4) ON CONFLICT DO NOTHING", context.player, id,
                  ToText(context.now), body.dump())
             .changed > 0;
}

std::optional<Json> KeptAnswer(Context& context, const std::string& id) {
  const Query row = context.Run("SELECT body FROM answers WHERE player = $1 AND id = $2", context.player, id);
  if (!row) return std::nullopt;
  return std::optional<Json>(std::in_place, Json::parse(row.Text(0)));
}

void Context::Check(const Allowance& allowance, const std::string& who) { PaidAfter(*this, allowance, who); }

void Context::Spend(const Allowance& allowance, const std::string& who) {
  Run("INSERT INTO allowances VALUES ($1, $2, $3) ON CONFLICT (name, who) DO UPDATE SET end_at = excluded.end_at",
      allowance.name, who, ToText(PaidAfter(*this, allowance, who)));
}

}  // namespace backend
