import { byBotType } from '@/bot/byBotType';
import { termsOfLoan } from '@/bot/card/presentations/earn';
import type { BotDetail } from '@/bot/detail/BotDetail';
import { copiedPosition } from '@/bot/detail/openPosition';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { CMFSAOrderParams, FSAOrderParams } from '@/bot/screens/arbitrage/arbitrageParameters';
import { copyParameters } from './copied/copyParameters';
import { signalParameters } from './copied/signalParameters';
import { basketParameters } from './parameters/basketParameters';
import { dualParameters } from './parameters/dualParameters';
import { futuresGridParameters, hedgeParameters, spotGridParameters } from './parameters/gridParameters';
import { futuresMartingaleParameters, martingaleParameters } from './parameters/martingaleParameters';
import { planParameters } from './parameters/planParameters';

/** For bots whose page only has the tab "report", with profit and investment, as all bots do. `BotDetail` explains the fields. */
const defaultDetail: BotDetail = {
  chart: undefined,
  hasSides: false,
  openOrders: undefined,
  hasHoldings: false,
  position: undefined,
  parameters: undefined,
  publicParameters: undefined,
  // Lists in the history on the bot's own page.
  records: () => [],
  // Sections of the public page, if the bot is published.
  sections: ['actions', 'copiers', 'changes', 'settings'],
};
const withProfitChart: BotDetail = { ...defaultDetail, chart: 'profit' };

/** Conditional and split orders, which are listed as bots. "parts": the trades that have filled them. */
const order: BotDetail = { ...defaultDetail, records: () => ['parts'] };
const plan: BotDetail = { ...withProfitChart, parameters: planParameters, records: () => ['parts'] };

const spotGrid: BotDetail = {
  ...withProfitChart,
  openOrders: 'grid',
  parameters: spotGridParameters,
  records: () => ['trades'],
  sections: ['range', 'income', 'actions', 'copiers', 'changes', 'settings'],
};
const newerGrid: BotDetail = {
  ...spotGrid,
  records: () => ['trades', 'days', 'spotPosition', 'reinvestments', 'withdrawnProfit'],
  sections: ['range', 'lockFund', 'income', 'actions', 'copiers', 'changes', 'settings'],
};
const loanGrid: BotDetail = { ...spotGrid, records: () => ['trades', 'paidInterest'] };
/** Current futures grids. For older ones, see `gridFuture`. */
const futuresGrid: BotDetail = {
  ...spotGrid,
  records: () => ['trades', 'futuresPosition', 'funding', 'margin', 'withdrawnProfit'],
};

const martingale: BotDetail = {
  ...withProfitChart,
  openOrders: 'round',
  records: () => ['rounds', 'investment'],
};

const arbitrage: BotDetail = {
  ...withProfitChart,
  records: () => ['income', 'days', 'investment', 'withdrawnProfit'],
  sections: ['income', 'actions', 'copiers', 'changes', 'settings'],
};

/** Contents of a bot's page by the server's name of its type. `byBotType` requires an entry for every type. */
const botDetails = byBotType<BotDetail>({
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: { ...spotGrid, records: () => ['trades', 'spotPosition', 'reinvestments', 'withdrawnProfit'] },
  gridV4: newerGrid,
  grid_v5: newerGrid,
  // Infinity grid: has no upper limit.
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: loanGrid,
  gridLeverage: loanGrid,
  gridLeverageShort: loanGrid,
  gridFuture: { ...spotGrid, records: () => ['trades', 'funding'] },
  future_grid_v4: { ...futuresGrid, parameters: futuresGridParameters },
  future_hedge_grid: { ...futuresGrid, hasSides: true, parameters: hedgeParameters },
  martingale: { ...martingale, parameters: martingaleParameters },
  futures_martingale: {
    ...martingale,
    parameters: futuresMartingaleParameters,
    records: () => ['rounds', 'futuresPosition', 'funding', 'margin'],
  },
  // Portfolio of several coins, each with its share.
  smart_rebalance: {
    ...withProfitChart,
    hasHoldings: true,
    parameters: basketParameters,
    records: () => ['rebalances', 'investment'],
    sections: ['shares', 'changes', 'actions', 'copiers', 'settings'],
  },
  // Follows the signals of an expert.
  smart_copy: {
    ...withProfitChart,
    position: copiedPosition,
    parameters: signalParameters,
    records: (bot) => [
      'rounds',
      'signals',
      ...(isFuturesCopy(bot.exchangeSCOrder) ? (['margin'] as const) : []),
      ...(isFollow(bot) ? (['sharedProfits'] as const) : []),
    ],
    sections: ['shares', 'signals', 'actions', 'copiers', 'changes', 'settings'],
  },
  // Recurring purchases, of one coin or several.
  aip: plan,
  enhanced_aip: {
    ...plan,
    records: () => ['parts', 'days', 'adjustments'],
    sections: ['income', 'actions', 'copiers', 'changes', 'settings'],
  },
  twap: order,
  stopLimit: order,
  stop_limit_pro: order,
  trailingStop: order,
  trailingBuy: order,
  trailingSell: order,
  smartTrade: order,
  futures_smart_trade: { ...withProfitChart, records: () => ['funding', 'margin'] },
  // Position opened with one click.
  futures_lite: defaultDetail,
  // Arbitrages buy a coin and sell its perpetual, to receive the funding payments. "cm": coin-margined. "reverse": counted in
  // coins.
  fsa: {
    ...arbitrage,
    parameters: FSAOrderParams,
    records: (bot) => [...arbitrage.records(bot), 'margin'],
  },
  cm_fsa: { ...arbitrage, parameters: CMFSAOrderParams },
  reverse_fsa: arbitrage,
  // All bots of a lead trader, or a copy of them.
  copy_bot: {
    ...withProfitChart,
    parameters: copyParameters,
    // The parameters are the bot's name, its leader's terms and its own stops, which concern only the user.
    publicParameters: () => [],
    sections: ['strategies', 'actions', 'copiers', 'changes'],
    // Only copies have a leader whose operations they follow.
    records: (bot) => (isFollow(bot) ? ['investment', 'operations'] : ['investment']),
  },
  // Several bots of the user under one name.
  order_group: defaultDetail,
  // Repeated dual investments.
  dual_auto: {
    ...defaultDetail,
    parameters: dualParameters,
    sections: ['dualRounds', 'actions', 'copiers', 'changes', 'settings'],
  },
  // Lends funds at an external exchange.
  bitfinex_certificate: {
    ...defaultDetail,
    chart: 'rate',
    publicParameters: (bot) => termsOfLoan(bot).map(({ title, value }) => ({ title, value })),
    records: () => ['receivedInterest'],
  },
});

export const detailOf = ({ orderType }: Pick<ExchangeOrder, 'orderType'>): BotDetail =>
  botDetails(orderType) ?? defaultDetail;
