import { pairForTests } from '@/market/catalogue/pairForTests';
import type { GridForm } from './gridForm';

/** A filled form: three lines, with the price at the middle one. */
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
