import { pairForTests } from '@/market/catalogue/pairForTests';
import type { GridForm } from './gridForm';

/** A valid form with three levels, and the price at the middle one. */
export const gridForTests: GridForm = {
  botType: 'grid_v5',
  symbol: pairForTests('BTC/USDT', { amount: 4 }),
  top: '200',
  bottom: '100',
  count: '3',
  gridType: 'arithmetic',
  trend: 'long',
  earnCoin: 'USDT',
  invest: '1000',
  currentPrice: 150,
};
