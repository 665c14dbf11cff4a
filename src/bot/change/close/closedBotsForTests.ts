import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { totalFigure } from '@/bot/card/totalFigures';
import type { Holding } from '../../../../sandbox/exchange/bots/bot';
import { formatMoney } from '../../../../sandbox/exchange/money';
import { createAllBots } from './allBotsForTests';
import { closingOf } from './closings';
import { closingSheetOf } from './closingSheet';
import { amountsIn, openExchange, perpetual, ratesFor } from './payoutsForTests';

type Sandbox = ReturnType<typeof openExchange>;

const isRunning = ({ status }: Holding) => status === 'open';

/** Payments between the user and a bot. Positive amounts were paid to the user. */
const paymentsOf = ({ exchange }: Sandbox, { userId, ledgerAccount }: Holding) => {
  const userAccount = `${userId}/spot`;
  return exchange.ledger.journal.flatMap(({ from, to, coin, amount, time }) => {
    const payment = { coin, amount: Number(formatMoney(amount)), time };
    if (from === ledgerAccount && to === userAccount) return [payment];
    if (from === userAccount && to === ledgerAccount) return [{ ...payment, amount: -payment.amount }];
    return [];
  });
};

/** Closes one grid of a hedge. Returns the payout, and what the sheet has promised before. */
const closeSide = (
  { exchange, priceOf, toDisplayedBot }: Sandbox,
  hedge: Holding,
  side: 'long' | 'short',
) => {
  const { holdings, ledger } = exchange;
  const bot = toDisplayedBot(holdings.toWire(hedge));
  const { rows } = closingSheetOf(bot, ratesFor(priceOf, perpetual), side);
  const [promised] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
  const availableBalance = () => Number(formatMoney(ledger.balance(`${hedge.userId}/spot`, 'USDT')));
  const balanceBefore = availableBalance();
  holdings.act(hedge.userId, hedge.id, 'cancel', { [side]: {} });
  return { promised: promised?.amount, paid: availableBalance() - balanceBefore };
};

/** Closes a bot. Returns what the sheet has displayed before, and the payout. */
const closeBot = (sandbox: Sandbox, holding: Holding, model: string) => {
  const { exchange, priceOf, advanceMarket, toDisplayedBot } = sandbox;
  const { id, userId, kind, pair } = holding;
  const runningBot = toDisplayedBot(exchange.holdings.toWire(holding));
  const { rows, options } = closingSheetOf(runningBot, ratesFor(priceOf, pair));
  const closeMode = options.find(({ key }) => key === model) ?? options[0];
  const allRows = [...rows, ...(closeMode?.rows ?? [])];
  const promised = allRows.find(({ about }) => about === 'returned')?.value;

  const paymentsBefore = paymentsOf(sandbox, holding).length;
  const closing = closingOf(kind.type);
  exchange.holdings.act(userId, id, 'cancel', closing.fields(runningBot, closeMode?.key));
  // The payout arrives at the end of the term.
  if (closing.runsUntilTermEnd) advanceMarket(1);
  const payments = paymentsOf(sandbox, holding).slice(paymentsBefore);
  const payoutIn = (coin: string) =>
    payments.reduce((sum, payment) => (payment.coin === coin ? sum + payment.amount : sum), 0);
  return {
    runningBot,
    closeMode: closeMode?.key,
    /** Promised and real payout in each coin, both converted to dollars. Undefined if the sheet promises nothing. */
    payoutsInDollars:
      promised === undefined
        ? undefined
        : amountsIn(promised).map(({ amount, coin }) => {
            const dollarPrice = priceOf(coin, 'USDT');
            return { promised: amount * dollarPrice, paid: payoutIn(coin) * dollarPrice };
          }),
    // Only copies have this row.
    profitAfterShare: allRows.find(({ title }) => title === 'Profit after sharing 10%'),
    payoutIn,
  };
};

/** Closes a bot unless it has ended by itself. Returns its record, and its payments in the coin of its profit. */
const endBot = (sandbox: Sandbox, holding: Holding, model: string) => {
  const { exchange, priceOf, toDisplayedBot } = sandbox;
  const { kind, userId, pair } = holding;
  const closed = isRunning(holding) ? closeBot(sandbox, holding, model) : undefined;
  const endedBot = toDisplayedBot(exchange.holdings.toWire(holding));
  const profitCoin = totalFigure(endedBot)?.unit ?? '';
  return {
    name: `${kind.type}${userId === '1' ? ' of a follower' : ''}`,
    type: kind.type,
    isCopy: userId === '1',
    pair,
    /** Undefined if the bot has ended by itself. */
    closed,
    endedBot,
    profitCoin,
    payments: paymentsOf(sandbox, holding).map(
      ({ coin, amount, time }) => (amount * priceOf(coin, 'USDT', time)) / priceOf(profitCoin, 'USDT', time),
    ),
  };
};
export type EndedBot = ReturnType<typeof endBot>;

/** Runs bots of all types while prices change by `factor`, then closes them with the closing mode `model`. */
export const closeAllBots = (factor: number, model: string) => {
  const sandbox = openExchange();
  const { exchange, advanceMarket, toDisplayedBot } = sandbox;
  const { holdings, ledger } = exchange;
  const bots = createAllBots(sandbox);
  advanceMarket(1.05);
  // Closes one strategy of the copy bot. Its proceeds stay in that bot.
  for (const { parts } of holdings.of('2'))
    if (parts[0]) holdings.act('2', parts[0].id, 'cancel', { close_sell_model: BotOrderCloseModel.TO_QUOTE });
  advanceMarket(factor);
  const closedSides = bots.flatMap(({ holding, firstClosedSide }) =>
    firstClosedSide && isRunning(holding) ? [closeSide(sandbox, holding, firstClosedSide)] : [],
  );
  advanceMarket(1.02);
  return {
    /** One grid each of two hedges, closed before the rest. */
    closedSides,
    // Copies are closed before their leaders, whose end would close them, too.
    endedBots: bots.toReversed().map(({ holding }) => endBot(sandbox, holding, model)),
    /** The bots as they are displayed now. */
    readBots: () => bots.map(({ holding }) => toDisplayedBot(holdings.toWire(holding))),
    advanceMarket,
    ledger,
  };
};
