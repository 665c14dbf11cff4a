import { beforeEach, expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { futuresGridBot } from './futuresGridBot';
import type { ChosenFuturesGrid } from './futuresGridRequest';
import { kinds } from './kind';

beforeEach(() => lendForTests('http://127.0.0.1:9'));

const symbol = pairForTests('BTC.PERP/USDT');
const [kind] = kinds;
const terms = { least: '10', most: '1000', liquidationPrices: { up: '0', down: '35000' } };

test('a grid that would be liquidated before its stop-loss is not sent', () => {
  const requestWith = (price: string) => {
    const grid: ChosenFuturesGrid = {
      tab: 'long',
      range: { bottom: '40000', top: '80000', row: '20' },
      gridType: 'arithmetic',
      leverage: 3,
      invest: '100',
      extraMargin: '',
      trigger: '',
      stopLoss: { stop_type: GridStopType.price, price },
    };
    const bot = futuresGridBot(grid, { kind, symbol, shown: symbol, terms });
    return bot.build({ ...grid, ...terms, price: '50000', isClosed: false });
  };
  expect(requestWith('36000')).toMatchObject({ gridProParam: { loss_stop: '36000' } });
  const message = expect.stringMatching(/liquidated/);
  expect(() => requestWith('30000')).toThrow(expect.objectContaining({ message }));
});
