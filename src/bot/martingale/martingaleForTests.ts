import { pairForTests } from '@/market/catalogue/pairForTests';
import type { MartingaleForm } from './spotForm';

/** A valid form for a spot martingale. */
export const martingaleForTests: MartingaleForm = {
  subType: 'normal',
  coins: [pairForTests('BTC/USDT')],
  priceScale: '1.5',
  safetyOrders: '3',
  takeProfit: '1',
  invest: '200',
  minInvest: '200',
  available: 200,
};
