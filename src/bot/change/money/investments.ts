import { defer, map, of } from 'rxjs';
import { dataOf } from '@/bot/card/life';
import { gridMinAddPosition, queryFeeRate } from '@/bot/grid/questions';
import { formOf, runningGridOf } from '@/bot/grid/runningGrid';
import { openPriceOf } from '@/bot/latestPrice';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { textOf } from '@/trade_api/orders/fields';
import { askWithBody, hosts } from '@/trade_api/requests';
import type { BotMoney } from './BotMoney';
import { idleMoney } from './idleMoney';

const spareMargin = ({ id, orderType }: ExchangeOrder) =>
  askWithBody<{ max_amount?: string }>(
    `${hosts().tradingBotApiHost}/${orderType}/${id}/margin_transfer_check/`,
    { type: 'out', extra_margin: '0' },
    { authType: AuthType.Access },
  ).pipe(map(({ max_amount }) => max_amount));

const leastOfGrid = async (bot: ExchangeOrder) => {
  const grid = runningGridOf(bot);
  const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  if (!grid || !symbol) return undefined;
  const fee = await queries.fetch(queryFeeRate(bot));
  const range = { top: textOf(grid.high) ?? '', bottom: textOf(grid.low) ?? '', row: String(grid.number) };
  const form = formOf(bot, grid, symbol, range, openPriceOf(bot), fee);
  return queries.fetch(gridMinAddPosition(bot.id, form, fee));
};

export const martingaleMoney = (bot: ExchangeOrder): BotMoney => ({
  type: 'investment',
  invested: bot.exchangeMTGOrder?.totalInvest,
  askMost: () => idleMoney(bot),
});

export const futuresMartingaleMoney = (bot: ExchangeOrder): BotMoney => ({
  type: 'margin',
  askMost: () => spareMargin(bot),
});

/** What lies under its position: the spot market needs nothing like that. */
export const signalMoney = (bot: ExchangeOrder): BotMoney | undefined =>
  bot.exchangeSCOrder?.trade_type === 'futures' ? { type: 'margin' } : undefined;

export const gridMoney = (bot: ExchangeOrder): BotMoney => ({
  type: 'investment',
  invested: (bot.exchangeGridV4Order ?? bot.exchangeGridV5Order)?.totalCost,
  askLeast: () => defer(() => leastOfGrid(bot)),
  isOneWay: true,
});

export const planMoney = (bot: ExchangeOrder): BotMoney => ({
  type: 'investment',
  invested: textOf(dataOf(bot).total_invest),
  isOneWay: true,
  addNote: 'bot_money_buy_once',
});

export const copyMoney = ({ exchangeCopyBotOrder: copy }: ExchangeOrder): BotMoney => ({
  type: 'invest',
  invested: copy?.running_order_quote_investment,
  askMost: () => of(copy?.usable_quote_amount?.toString()),
});
