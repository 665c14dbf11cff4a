import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { FutureUIOrderParams } from './futuresOrder';

/** Buy order for 0.01 coins that stays open: its limit is far below the market price of the sandbox. */
export const distantOrderForTests = (symbol: ExchangeSymbol): FutureUIOrderParams => ({
  symbol,
  orderType: 'LIMIT',
  side: 'BUY',
  amount: '0.01',
  investSide: 'base',
  price: '40000',
  // The market price that the form displays. It needn't be the sandbox's.
  curPrice: '40100',
  positionMode: 'BUYSELL',
  marginType: 'CROSS',
  leverage: 10,
  leverageConfigRow: { leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' },
  available: '4000',
});
