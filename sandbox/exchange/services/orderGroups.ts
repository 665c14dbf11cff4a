// Simulates groups of bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import { type JsonObject, jsonObjectsIn } from '../../market/wire';
import { type Holding, investedIn, isRunning } from '../bots/bot';
import { usdPriceOf } from '../core';
import type { Exchange } from '../exchange';
import { formatMoney, multiply, sumOf } from '../money';
import type { RequestContext } from './authenticatedRoute';

/** Several bots of a user with a common name. */
export interface OrderGroup {
  id: string;
  userId: string;
  name: string;
  createTime: number;
  /** When the user closed the whole group. 0 if that never happened, even if all of its bots have ended. */
  closeTime: number;
  members: readonly Holding[];
}

const groups = oncePerWorld(() => new Map<string, OrderGroup>());

export const groupsOf = ({ world, userId }: RequestContext): OrderGroup[] =>
  [...groups(world).values()].filter((group) => group.userId === userId).toReversed();

export const groupIn = (context: RequestContext): OrderGroup => {
  const group = groups(context.world).get(context.params.id ?? '');
  if (group?.userId !== context.userId) throw new RejectedRequestError(-1, 'unknown group');
  return group;
};

export const isGroupRunning = ({ members, closeTime }: OrderGroup) => !closeTime && members.some(isRunning);

/** The bots of a request that creates a group, or changes `group`. A bot can only be in one group. */
const membersIn = (context: RequestContext, group?: OrderGroup): Holding[] => {
  const { exchange, userId, body } = context;
  const members = jsonObjectsIn(body.order_list).map(({ hm_order_id }) =>
    exchange.holdings.find(userId, hm_order_id),
  );
  const others = groupsOf(context).filter((otherGroup) => otherGroup !== group && !otherGroup.closeTime);
  if (!members.length) throw new RejectedRequestError(-1, 'a group needs a bot');
  if (others.some((otherGroup) => otherGroup.members.some((member) => members.includes(member))))
    throw new RejectedRequestError(-1, 'a bot belongs to another group');
  return members;
};

export const createGroup = (context: RequestContext): OrderGroup => {
  const { exchange, world, userId, body } = context;
  const details = { id: exchange.createId(), userId, createTime: exchange.events.now(), closeTime: 0 };
  const group = { ...details, name: String(body.name ?? ''), members: membersIn(context) };
  groups(world).set(group.id, group);
  return group;
};
export const changeGroup = (context: RequestContext): OrderGroup => {
  const group = groupIn(context);
  if (context.body.order_list !== undefined) group.members = membersIn(context, group);
  if (typeof context.body.name === 'string') group.name = context.body.name;
  return group;
};
/** Removes a group. Its bots continue to run. */
export const dissolveGroup = (context: RequestContext) => groups(context.world).delete(groupIn(context).id);

/** Coins of a bot, or what it returned when it ended. */
const coinsOf = ({ ledger }: Exchange, { ledgerAccount, returned }: Holding) =>
  returned ?? ledger.coinsOf(ledgerAccount);

/** What the user has invested in a bot, in dollars at the exchange rate when the bot started. */
const investedUsdIn = (exchange: Exchange, holding: Holding) =>
  multiply(investedIn(holding), usdPriceOf(exchange, holding.pair.quote, holding.createTime));

const memberToWire = (exchange: Exchange, holding: Holding) => {
  const { id, kind, pair, status, createTime, ledgerAccount } = holding;
  const record: JsonObject = { ...exchange.holdings.toWire(holding).hm_order_data };
  // Price of the quote coin in dollars when the bot started.
  const quotePrice = usdPriceOf(exchange, pair.quote, createTime);
  return {
    hm_order_id: id,
    quote: pair.quote,
    order_status: status,
    start_time: createTime,
    open_quote_price: formatMoney(quotePrice),
    quote_type_investment: formatMoney(investedUsdIn(exchange, holding)),
    // Margin is already included in the investment.
    dynamic_margin: '0',
    // Only earn products have this field.
    ...(kind.isBot === false && { currency: record.currency }),
    // The closing price has different names in the records of bots.
    stop_run_price: record.stop_run_price ?? record.closed_price,
    current_portfolio_list: coinsOf(exchange, holding).map(([base, amount]) => ({
      base,
      amount: formatMoney(amount),
    })),
    position_list: exchange.positions.heldBy(ledgerAccount).map(({ pair: { base }, size, entry }) => ({
      base,
      qty: formatMoney(size),
      // In dollars, at the same rate as the investment.
      avg_price: formatMoney(multiply(entry, quotePrice)),
    })),
  };
};

/** When the user closed the group, or when its last bot ended. 0 while it is running. */
const endTimeOf = (group: OrderGroup): number => {
  if (group.closeTime) return group.closeTime;
  if (isGroupRunning(group)) return 0;
  return Math.max(0, ...group.members.map((member) => member.closeTime));
};

/** Response record of a group. It has the format of a bot, with values in USDT. */
export const groupToWire = (exchange: Exchange, group: OrderGroup) => {
  const { id, userId, name, createTime, members } = group;
  const [firstMember] = members;
  const orders = members.map((member) => memberToWire(exchange, member));
  const isOpen = isGroupRunning(group);
  return {
    hm_order_id: id,
    hm_order_type: 'order_group',
    user_id: userId,
    base: firstMember?.pair.base,
    quote: 'USDT',
    exchange: firstMember?.pair.market,
    status: isOpen ? 'open' : 'canceled',
    create_time: createTime,
    close_time: endTimeOf(group),
    customize_name: name,
    hm_order_data: {
      status: isOpen ? 'running' : 'canceled',
      group_id: id,
      name,
      quote_type: 'USDT',
      state: isOpen ? 'running' : 'closed',
      create_time: createTime,
      order_nums: members.length,
      quote_type_investment: formatMoney(sumOf(members, (member) => investedUsdIn(exchange, member))),
      group_sub_types: [...new Set(members.map(({ kind }) => kind.type))],
      group_sub_order_types: members.map((member) => ({
        hm_order_id: member.id,
        hm_order_type: member.kind.type,
      })),
      sub_order_list: orders,
      current_portfolio_list: orders.flatMap((order) => order.current_portfolio_list),
      position_list: orders.flatMap((order) => order.position_list),
    },
  };
};
