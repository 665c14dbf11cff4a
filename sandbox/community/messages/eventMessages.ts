// Simulates the messages about events in a user's account.

import type { Holding } from '../../exchange/bots/bot';
import { userOf } from '../../exchange/futures/position';
import type { Entry } from '../../exchange/ledger';
import { divide, type Money, moneyToNumber, sumOf } from '../../exchange/money';
import type { Order } from '../../exchange/order';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { Pair } from '../../market/pairs';
import { remindersOf } from '../../market/reminders/reminders';
import type { Message, MessageGroup } from './message';

/**
 * Derives messages from the present state of the exchange on each call and stores none of them.
 * `eventMessagesOf` gathers reminders, orders, ledger entries and holdings, and passes them to
 * functions that return a list, which is empty if there is nothing to tell. Ids are built from the
 * id of the record or its place in the ledger, so that a message can be recognized in the next
 * call, for example to keep its read time. The result isn't sorted.
 */
const toAmountText = (amount: Money, coin: string, decimals = 8) =>
  `${moneyToNumber(amount).toLocaleString('en', { maximumFractionDigits: decimals })} ${withoutSuffix(coin)}`;

/** Names coins as the app does: perpetuals have no suffix, and demo money is "VUSD". */
const withoutSuffix = (name: string) => name.replace('.PERP', '').replace('VAVERU', 'VUSD');
/** Coin-margined pairs are traded as "USDT/BTC", but displayed as "BTC/USDT". */
const displayNameOf = ({ symbol, base, quote, kind }: Pair) =>
  withoutSuffix(kind === 'coinMargined' ? `${quote}/${base}` : symbol);

const verbs = { buy: 'bought', sell: 'sold' };

/**
 * Holds just the fields that the message needs, so that `botOrderMessages` can put such an order
 * together from the trades of a holding.
 */
type FilledOrder = Pick<Order, 'id' | 'pair' | 'filled' | 'cost' | 'status' | 'time' | 'lastTradeTime'>;

const orderMessages = (order: FilledOrder & { side: string }, group: MessageGroup): Message[] => {
  // Orders from `botOrderMessages` have no `lastTradeTime`, so their `time` is used instead.
  const { id, pair, filled, cost, side, status, time, lastTradeTime = time } = order;
  // "closed" orders were filled completely.
  if (status !== 'closed' || !filled) return [];
  // The price is the average over all trades: 2 coins for 300 give 150. `side` is compared in
  // lower case, so "BUY" counts as a purchase too.
  const [isBuy, price] = [
    side.toLowerCase() === 'buy',
    toAmountText(divide(cost, filled), pair.quote, pair.decimals),
  ];
  return [
    {
      id: `order-${id}`,
      group,
      title: `${displayNameOf(pair)}: your order is filled`,
      content: `You have ${isBuy ? verbs.buy : verbs.sell} ${toAmountText(filled, pair.base)} at ${price}.`,
      time: lastTradeTime,
      uri: { page: 'CoinMarket', pair: pair.symbol },
    },
  ];
};

/**
 * The text is a function of the amount, because the amount stands at a different place in each
 * sentence.
 */
type MessageText = Pick<Message, 'group' | 'title'> & { contentFor: (amountText: string) => string };
/** Messages about incoming coins, by the `why` of the ledger entry. */
const incomingTexts: Record<string, MessageText> = {
  deposit: {
    group: 'account_operation',
    title: 'Your deposit has arrived',
    contentFor: (amount) => `${amount} can be used now.`,
  },
  withdrawal_return: {
    group: 'account_operation',
    title: 'Your withdrawal has come back',
    contentFor: (amount) => `${amount} can be used again.`,
  },
  packet_return: {
    group: 'account_operation',
    title: 'Your red packet has ended',
    contentFor: (amount) => `Nobody took ${amount}. They are yours again.`,
  },
  prize: { group: 'activity_msg', title: 'You have won', contentFor: (amount) => `${amount} are yours.` },
  grant: {
    group: 'activity_msg',
    title: 'A payment of the exchange',
    contentFor: (amount) => `${amount} have been added to your balance.`,
  },
};
const withdrawalText: MessageText = {
  group: 'account_operation',
  title: 'Your withdrawal has been sent',
  contentFor: (amount) => `${amount} are on their way.`,
};

/** Ignores ledger entries without an id (`of`), such as the deposits that set up a test account. */
const transferMessages = ({ userId }: RequestContext, entry: Entry, index: number): Message[] => {
  const { from, to, why, coin, amount, time, of } = entry;
  // A withdrawal to another user of the exchange is recorded as that user's deposit.
  const isSent = userOf(from) === userId && (why === 'withdrawal' || why === 'deposit');
  // The sender's view comes first, so an entry gives a user at most one message. When one user
  // withdraws to another, the same entry reads as sent for the first and as a deposit for the
  // second. Reasons missing from `incomingTexts` give no message.
  const text = isSent ? withdrawalText : userOf(to) === userId ? incomingTexts[why] : undefined;
  if (!text || !of) return [];
  const { group, title, contentFor } = text;
  const uri = { page: 'SpotCoinOverView', coin };
  // `index` is the position in the whole journal, not among the user's own entries. Entries of
  // other users therefore have to be counted as well, or the ids would shift.
  return [{ id: `money-${index}`, group, title, content: contentFor(toAmountText(amount, coin)), time, uri }];
};

/** Message about a manual order that the exchange runs like a bot, such as a stop order. */
const botOrderMessages = ({ id, pair, closeTime, history: { trades } }: Holding): Message[] => {
  const [firstTrade] = trades;
  // Without a trade there is neither a side nor an amount to divide by.
  if (!firstTrade) return [];
  // Adding up amounts and values lets `orderMessages` find the weighted average: 1 coin for 100
  // and 3 coins for 360 give 460 / 4 = 115.
  const amount = sumOf(trades, (trade) => trade.amount);
  const cost = sumOf(trades, ({ value }) => value);
  return orderMessages(
    {
      id,
      pair,
      side: firstTrade.side,
      filled: amount,
      cost,
      status: 'closed',
      time: closeTime,
    },
    'account_operation',
  );
};

/**
 * `isBot` is false for loans and dual investments, and undefined for bots. "follow_kol": a copy has ended together with the
 * leader's bot.
 */
const groupOf = ({ kind, reason }: Holding): MessageGroup => {
  // Comes before the check of `reason`, so a loan or dual investment stays in this group whatever
  // ended it.
  if (kind.isBot === false) return 'financial_motion';
  return reason === 'follow_kol' ? 'copy_motion' : 'bot_msg';
};

const nounOf = ({ kind }: Holding) => {
  if (kind.isBot === false) return 'investment';
  return kind.type === 'futures_lite' ? 'position' : 'bot';
};
/**
 * A holding without a name of its own is called, for example, "Your BTC/USDT bot".
 */
const nameOf = (holding: Holding) =>
  String(holding.names.bot_name ?? `Your ${displayNameOf(holding.pair)} ${nounOf(holding)}`);

const endMessages = (holding: Holding): Message[] => {
  const { id, kind, closeTime, returned = [], reason } = holding;
  // A holding without a closing time is still running.
  if (!closeTime) return [];
  // Manual orders leave here, so they are reported as filled and not as an ended bot.
  if (kind.isOrder) return botOrderMessages(holding);
  // Coins with an amount of zero are dropped. If no coin remains, the message says that nothing
  // was left.
  const returnedTexts = returned
    .filter(([, amount]) => amount > 0n)
    .map(([coin, amount]) => toAmountText(amount, coin));
  const reasonText = reason === 'follow_kol' ? 'Its leader has ended it. ' : '';
  const balanceText = returnedTexts.length
    ? `Back in your account: ${returnedTexts.join(', ')}.`
    : 'Nothing was left to give back.';
  return [
    {
      id: `end-${id}`,
      group: groupOf(holding),
      title: `${nameOf(holding)} has ended`,
      content: `${reasonText}${balanceText}`,
      time: closeTime,
      uri:
        kind.isBot === false
          ? { page: 'EarnOverviewPage' }
          : { page: 'gridProDetail', orderId: id, orderType: kind.type },
    },
  ];
};

/** Informs copiers when the leader's bot ends but their copy continues. */
const leaderEndMessages = ({ exchange }: RequestContext, copy: Holding): Message[] => {
  const leader = exchange.holdings.sharedBy(copy.names.copy_from);
  // A leader's bot that ended before the copy began is no news to the copier. If the copy has
  // ended as well, `endMessages` reports that instead.
  const continuesAlone = leader?.closeTime && leader.closeTime >= copy.createTime && copy.status === 'open';
  if (!continuesAlone) return [];
  const { id, kind, share, closeTime } = leader;
  // The id contains the copy's id, not the leader's, so two copies of one bot give two different
  // messages.
  return [
    {
      id: `leader-${copy.id}`,
      group: 'copy_motion',
      title: `${String(leader.names.bot_name ?? `A ${displayNameOf(leader.pair)} ${nounOf(leader)} that you copy`)} has ended`,
      content: `${String(share?.settings.nickname)} has ended it. Your copy goes on alone.`,
      time: closeTime,
      uri: { page: 'BotFeedDetail', hmOrderId: id, hmOrderType: kind.type },
    },
  ];
};

const reminderTexts = {
  price_above: 'has risen to',
  price_below: 'has fallen to',
  rise: 'has risen within a day by',
  fall: 'has fallen within a day by',
};

/**
 * A `price_above` reminder with the value 70000 reads "BTC/USDT has risen to 70000 USDT.", and a
 * `rise` reminder with the value 5 reads "BTC/USDT has risen within a day by 5 %."
 */
const reminderMessages = ({ world, userId }: RequestContext): Message[] =>
  remindersOf(world)
    .firedOf(userId)
    .map(({ id, time, base, quote, type, value }) => {
      // Only the text goes without suffixes: `uri` keeps the names as stored.
      const pair = withoutSuffix(`${base}/${quote}`);
      return {
        id: `reminder-${id}`,
        group: 'market_remind',
        title: `${pair}: your reminder`,
        content: `${pair} ${reminderTexts[type]} ${value}${type.startsWith('price') ? ` ${withoutSuffix(quote)}` : ' %'}.`,
        time,
        uri: { page: 'CoinMarketPushPage', base, quote, notificationType: 'remind' },
      };
    });

/** Messages about a user's orders, transfers, bots and reminders. */
export const eventMessagesOf = (context: RequestContext): Message[] => {
  const { exchange, userId } = context;
  // Spot orders and the journal cover all users. Orders are filtered here, ledger entries in
  // `transferMessages`.
  return [
    ...reminderMessages(context),
    ...exchange.spot
      .all()
      .filter((order) => order.userId === userId)
      .flatMap((order) => orderMessages(order, 'account_operation')),
    ...exchange.futures.of(userId).flatMap((order) => orderMessages(order, 'future_trade')),
    ...exchange.ledger.journal.flatMap((entry, index) => transferMessages(context, entry, index)),
    ...exchange.holdings
      .of(userId)
      .flatMap((holding) => [...endMessages(holding), ...leaderEndMessages(context, holding)]),
  ];
};
