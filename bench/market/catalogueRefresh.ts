import { defer, firstValueFrom, of } from 'rxjs';
import { SpotCacheManage } from '@/market/catalogue/marketCaches';
import { readMarketRecords } from '@/market/catalogue/MarketRecord';
import { MarketSymbolProvider } from '@/market/catalogue/MarketSymbolProvider';
import { spotSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { tellFigure, tellTime } from './tell';
import { timeOf } from './timeOf';

const rounds = 15;

const marketList = () =>
  JSON.stringify(
    Array.from({ length: 1500 }, (_, i) => ({
      symbol: `COIN${i}/USDT`,
      base: `COIN${i}`,
      quote: 'USDT',
      display_name: `COIN${i}/USDT`,
      price_precision: 4,
      amount_precision: 2,
      cost_precision: 4,
      limits: { price: { min: '0.0001', max: '100000' }, amount: { min: '0.01' }, cost: { min: '5' } },
      tags: ['layer1', 'hot'],
      online_at: 1_600_000_000_000 + i,
    })),
  );

export const measureCatalogueRefresh = async () => {
  const text = marketList();
  let start = 0;
  const answer = defer(() => {
    start = performance.now();
    return of(readMarketRecords(JSON.parse(text)));
  });
  const provider = new MarketSymbolProvider({
    cacheKey: 'bench',
    symbolType: ExchangeSymbolType.spot,
    cache: { ...SpotCacheManage, getExchangeSymbols: () => answer },
    formatter: spotSymbolFormatter,
  });
  const refresh = async () => {
    await firstValueFrom(provider.register());
    return performance.now() - start;
  };
  await refresh();
  let changes = -1;
  provider.subject.subscribe(() => {
    changes += 1;
  });
  const times: number[] = [];
  for (let round = 0; round < rounds; round += 1) times.push(await refresh());
  const time = times.toSorted((a, b) => a - b)[Math.floor(rounds / 2)] ?? Number.NaN;
  const plain = { name: 'reading its text alone', time: timeOf(() => JSON.parse(text), 5) };
  tellTime('catalogue refresh of 1,500 pairs without a change', time, 30, plain);
  tellFigure('drawings that it causes', changes, 'in all', 0);
};
