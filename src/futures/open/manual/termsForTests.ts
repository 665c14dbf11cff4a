import { toCustomAsset } from '@/futures/account/parseAccount';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { TradeTerms } from './orderTerms';

export const btc = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });

/** A long position of 0.1875 BTC. */
export const position = {
  position_id: '1',
  symbol: btc.symbol,
  qty: '0.1875',
  avg_price: '70000',
  position_side: 'LONG',
  isolated_mode: 'CROSS',
};

/** An account with this position and 1,000 USDT for orders. With its leverage of 10, the position can be worth 100,000 USDT. */
export const terms: TradeTerms = {
  asset: toCustomAsset({
    positions: [position],
    balances: [
      { coin: 'USDT', free: '3000', available: '1000' },
      { coin: 'BTC', free: '0.02', available: '0.02' },
    ],
  }),
  settings: { symbol: btc.symbol, leverage: 10, marginType: 'CROSS' },
  tiers: {
    maxLeverage: 100,
    rows: [{ leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' }],
  },
  fee: DEFAULT_FEE_RATE,
};
