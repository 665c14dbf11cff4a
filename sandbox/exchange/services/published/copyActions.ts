// Simulates how users copy published bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import { type Holding, investedIn } from '../../bots/bot';
import { copyOf as createCopyRequest, leaderRelationOf } from '../../bots/copies';
import type { Exchange } from '../../exchange';
import { formatMoney, parseMoney, sumOf } from '../../money';
import { idempotent, type PublicRequestContext, type RequestContext } from '../authenticatedRoute';

/** The user's own copies of a shared bot, the newest first. */
export const ownCopies = ({ exchange, userId, query }: RequestContext) =>
  exchange.holdings
    .followersOf(query.hm_order_id ?? '')
    .filter((copy) => copy.userId === userId)
    .filter(({ id }) => !query.copy_trade_hm_order_id || id === query.copy_trade_hm_order_id)
    .toReversed()
    .map(exchange.holdings.toWire);

/** Settings that a copy's user can choose. */
const copySettings: ReadonlySet<string> = new Set([
  'leverage',
  'compound',
  'profit_stop_ratio',
  'loss_stop_ratio',
  'profit_stop_amount',
  'loss_stop_amount',
  'signal_param',
  'follow_type',
  'once_amount',
  'sub_order_ids',
]);
/** The amount that can still be invested in a bot with limited capacity. */
const capacityOf = ({ holdings }: Exchange, { id, kind: { maxTotalInvestment } }: Holding): JsonObject => {
  if (maxTotalInvestment === undefined) return {};
  const copies = holdings.followersOf(id).filter(({ status }) => status === 'open');
  const remaining = maxTotalInvestment - sumOf(copies, investedIn);
  return { invest_max: formatMoney(remaining > 0n ? remaining : 0n) };
};

export const [openPath, investInPath] = ['/order_action/open', '/order_action/invest_in'];

/** The request for an additional purchase of a savings plan. `botId` is the user's own bot. */
const purchaseRequest = (botId: unknown, amount: unknown) => ({
  method: 'POST',
  path: investInPath,
  payload: { hm_order_id: botId, amount },
});
/** The request for a new copy of a leader's bot. `settings` are those of the request to `describeAction`. */
const copyRequest = (exchange: Exchange, leaderId: unknown, settings: JsonObject) => {
  const { hm_order_type, amount } = settings;
  const leader = exchange.holdings.shared(leaderId);
  const allowedSettings = Object.entries(settings).filter(
    ([name, value]) => copySettings.has(name) && value !== undefined,
  );
  const request = createCopyRequest(leader, formatMoney(parseMoney(amount) ?? 0n));
  // Rejects a bot that has ended, unless its leader allows late copies.
  leaderRelationOf(request, () => leader);
  const { copy_from, copy_type, quote, base: defaultBase, ...leaderSettings } = request;
  // The user can choose one of the leader's coins.
  const base = leader.share?.coins?.find((coin) => coin.base === settings.base)?.base ?? defaultBase;
  const hm_order_data = {
    ...leaderSettings,
    base,
    quote,
    ...capacityOf(exchange, leader),
    ...Object.fromEntries(allowedSettings),
  };
  const payload = { hm_order_type, copy_from, copy_type, base, quote, hm_order_data };
  return { method: 'POST', path: openPath, payload };
};
/** Prepares a request, which the app then sends itself. */
export const describeAction = ({ exchange, body }: PublicRequestContext) => {
  // Depending on the action, this is the id of the leader's bot or of the user's own.
  const { action, copy_hm_order_id: botId, ...settings } = body;
  if (action === 'open') return copyRequest(exchange, botId, settings);
  if (action === 'invest_in') return purchaseRequest(botId, settings.amount);
  throw new RejectedRequestError(-1, `the sandbox can't ${String(action)} a published bot`);
};

/** Starts a copy with the request that `describeAction` has prepared. */
export const startCopy = (context: RequestContext) =>
  idempotent(context, { action: 'copy published' }, () => {
    const { exchange, userId, body } = context;
    const leader = exchange.holdings.shared(body.copy_from);
    const { type } = leader.kind;
    const { hm_order_data, ...details } = body;
    const bot = exchange.holdings.create(userId, type, {
      ...(isJsonObject(hm_order_data) && hm_order_data),
      ...details,
      copy_type: 'copy_trade',
    });
    return { action_id: `action-${bot.id}`, hm_order_id: bot.id, hm_order_type: type };
  });

/** An additional purchase of a savings plan. */
export const buyOnce = (context: RequestContext) =>
  idempotent(context, { action: 'invest in' }, () => {
    const { exchange, userId, body } = context;
    const { hm_order_id, amount } = body;
    const result = exchange.holdings.act(userId, hm_order_id, 'transfer', { direction: 'in', amount });
    return { action_id: isJsonObject(result) && result.transfer_id, hm_order_id };
  });
const statusTexts: Record<string, string> = { success: 'finished', error: 'failed' };
/** Status of an additional purchase, which the app polls. */
export const purchaseOf = ({ exchange, userId, query }: RequestContext) => {
  const { transfers } = exchange.holdings.find(userId, query.hm_order_id).history;
  const transfer = transfers.find(({ transfer_id }) => transfer_id === query.action_id);
  if (!transfer) throw new RejectedRequestError(-1, 'unknown action');
  return { status: statusTexts[transfer.status] ?? 'running' };
};
