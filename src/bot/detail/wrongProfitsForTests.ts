import { profitFigure } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { closingSheetOf } from '@/bot/change/close/closingSheet';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import { OrderUtils } from '@/bot/read/botSymbols';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { botsOf } from '../../../sandbox/exchange/balances/balanceValues';
import type { Holding } from '../../../sandbox/exchange/bots/bot';
import { readBot } from '../../../sandbox/exchange/bots/botLists';
import type { JsonObject } from '../../../sandbox/market/wire';
import { exchange, priceOf, profitInLedger } from './ledgerForTests';

/** The bot as the app reads it, with its profit at the current prices. */
export const botWithProfit = (holding: Holding) => {
  const order = convertToExchangeOrder(JSON.parse(JSON.stringify(exchange.holdings.toWire(holding))));
  if (!order) throw new Error(`The app shows no ${holding.kind.type}`);
  const prices = new Map<string, { latest: number }>();
  for (const { base: b, quote: q } of OrderUtils.getPricePairs(order)) {
    const latest = priceOf(b, q);
    prices.set(`${b}/${q}`, { latest });
    // `WireTicker` explains the field names.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: latest, u: latest, c: 0 }]);
  }
  return calcGridOrderProfit(order, prices.get(order.symbol)?.latest ?? 0, prices);
};

/** Largest accepted difference to the ledger. */
const toleranceOf = ({ kind }: Holding): number =>
  // Sells its perpetual in whole steps only. The remainder has a small profit or loss, which closed records omit.
  kind.type === 'cm_fsa' ? 0.005 : 1e-7;

interface DisplayedProfit {
  page: string;
  displayed: unknown;
  isRight: boolean;
}

/** Profit of a bot on each page that shows it. `balance`: its entry in the list of balances, which omits closed bots. */
const displayedProfitsOf = (holding: Holding, balance: JsonObject | undefined): DisplayedProfit[] => {
  const bot = botWithProfit(holding);
  const profit = totalProfitOf(bot)?.profit;
  const card = totalFigure(bot);
  // Orders that only buy or only sell have no profit.
  if (!card)
    return [
      { page: 'report', displayed: profit, isRight: profit === undefined },
      { page: 'balances', displayed: balance?.profit, isRight: Number(balance?.profit ?? 0) === 0 },
    ];

  const coin = card.unit ?? '';
  const expectedProfit = profitInLedger(holding, coin);
  const isExpected = (displayed: unknown) =>
    Math.abs(Number(displayed) - expectedProfit) < toleranceOf(holding);
  const pages: DisplayedProfit[] = [
    { page: 'report', displayed: profit, isRight: isExpected(profit) },
    {
      page: 'card',
      displayed: card.value,
      isRight: card.value === profitFigure('', profit, coin).value,
    },
  ];
  const closing = bot.isRunning && closingSheetOf(bot).rows.find(({ title }) => title === card.title);
  if (closing)
    pages.push({ page: 'closing sheet', displayed: closing.value, isRight: closing.value === card.value });
  if (balance) {
    const { profit: displayed, investment_token: displayedCoin } = balance;
    pages.push({ page: 'balances', displayed, isRight: isExpected(displayed) && displayedCoin === coin });
  }
  // The profit of a locked grid, whose coins can't be withdrawn before a set time, is in dollars, but its chart is in the coin.
  if (!bot.exchangeGridV4FuturesOrder?.locked_order) {
    const displayed = (readBot(exchange, holding, 'history_chart', {}) as JsonObject[]).at(-1)?.total_profit;
    pages.push({ page: 'chart', displayed, isRight: isExpected(displayed) });
  }
  return pages;
};

/** Displayed profits that differ from the ledger. */
export const wrongProfits = (holdings: readonly Holding[]) => {
  const balances = new Map(
    botsOf(exchange, demoUserId).map(({ row }) => [(row as JsonObject).hm_order_id, row as JsonObject]),
  );
  return holdings.flatMap((holding) =>
    displayedProfitsOf(holding, balances.get(holding.id))
      .filter(({ isRight }) => !isRight)
      .map(({ page, displayed }) => ({ bot: `${holding.status} ${holding.kind.type}`, page, displayed })),
  );
};
