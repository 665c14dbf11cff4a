import type { ComponentType } from 'react';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { FormKey } from './botKinds';
import { presetGrids } from './readyMade/kind';

type LoadForm = () => Promise<{ default: ComponentType<BotFormProps> }>;

const gridForm = () => import('./grid/GridForm');
const moonGridForm = () => import('./grid/MoonGridForm');
const loanGridForm = () => import('./grid/LoanGridForm');
const futuresGridForm = () => import('./futuresGrid/FuturesGridForm');
const martingaleForm = () => import('./martingale/MartingaleForm');
const rebalanceForm = () => import('./rebalance/RebalanceForm');
const arbitrageForm = () => import('./arbitrage/ArbitrageForm');
const orderForm = () => import('./orders/OrderForm');
const recurringForm = () => import('./recurring/RecurringForm');

/** Form of each kind, loaded on demand. Not listed in the `kind` files, as forms import those. */
export const forms: Record<FormKey, LoadForm> = {
  grid_v5: gridForm,
  // Moon grids: presets for one pair.
  btcUsdt: moonGridForm,
  ethUsdt: moonGridForm,
  ethBtc: moonGridForm,
  ig: () => import('./grid/InfinityGridForm'),
  gridShort: gridForm,
  // Spot grids with borrowed coins. Those of futures are `LOAN_GRID` and `LEVERAGE_GRID`.
  gridLoan: loanGridForm,
  gridLeverage: loanGridForm,
  future_grid_v4: futuresGridForm,
  LOAN_GRID: futuresGridForm,
  LEVERAGE_GRID: futuresGridForm,
  // A single grid that keeps the dollar value of the user's coins stable. `future_hedge_grid` has a long and a short grid.
  HEDGING_GRID: futuresGridForm,
  FuturesMoonGrid: futuresGridForm,
  // Moon grids for ETH/BTC.
  FuturesMoonGridForEB: futuresGridForm,
  [presetGrids.bonus]: () => import('./readyMade/BonusGridForm'),
  [presetGrids.activity]: () => import('./readyMade/RiskLessForm'),
  [presetGrids.hedgeActivity]: () => import('./readyMade/RiskLessHedgeForm'),
  [presetGrids.rankedSpot]: () => import('./readyMade/RankedGridForm'),
  [presetGrids.rankedFutures]: () => import('./readyMade/RankedFuturesForm'),
  future_hedge_grid: () => import('./hedgeGrid/HedgeGridForm'),
  martingale_single: martingaleForm,
  martingale_multi: martingaleForm,
  martingale_smart_trade: martingaleForm,
  futures_martingale: () => import('./futuresMartingale/FuturesMartingaleForm'),
  smart_rebalance_multi_coins: rebalanceForm,
  smart_rebalance_double_coins: rebalanceForm,
  fsa: arbitrageForm,
  cm_fsa: arbitrageForm,
  smartTrade: orderForm,
  trailingBuy: orderForm,
  trailingSell: orderForm,
  stopLimit: orderForm,
  trailingStop: orderForm,
  smart_copy: () => import('./orders/SmartCopyForm'),
  twap: () => import('./recurring/TwapForm'),
  aip: recurringForm,
  enhanced_aip: recurringForm,
};
