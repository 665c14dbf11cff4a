/*
 * Measures how long the catalogue takes to process a market list that is the same as before,
 * relative to only parsing its text. A stubbed response feeds the same text to one provider again
 * and again, while a subscriber counts what the provider emits. The counter and the timings belong
 * to the same refreshes.
 */
import { defer, firstValueFrom, of } from 'rxjs';
import { SpotCacheManage } from '@/market/catalogue/marketCaches';
import { readMarketRecords } from '@/market/catalogue/MarketRecord';
import { MarketSymbolProvider } from '@/market/catalogue/MarketSymbolProvider';
import { spotSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { printResult } from '../printResult';
import { bestOf, workSoFar } from '../timesOf';

const rounds = 40;
/** Parsing once is too fast to be measured precisely. */
const parseRuns = 5;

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
  // `defer` runs this for each subscription, so the clock restarts with each refresh. Parsing anew
  // also yields new objects, so equal content can't be recognised by identity.
  const response = defer(() => {
    start = workSoFar();
    return of(readMarketRecords(JSON.parse(text)));
  });
  const provider = new MarketSymbolProvider({
    cacheKey: 'bench',
    symbolType: ExchangeSymbolType.spot,
    cache: { ...SpotCacheManage, getExchangeSymbols: () => response },
    formatter: spotSymbolFormatter,
  });
  /** Returns the CPU time in ms from parsing the response to the updated catalogue. */
  const refresh = async () => {
    await firstValueFrom(provider.register());
    return workSoFar() - start;
  };
  // Fills the catalogue, untimed. It has to come before the subscription below, or this first
  // filling could count as a change.
  await refresh();
  // The first emission comes with the subscription, not with a change. Each further one would render views again.
  let changes = -1;
  provider.subject.subscribe(() => {
    changes += 1;
  });
  const times: number[] = [];
  const parseTimes: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    times.push(await refresh());
    const begin = workSoFar();
    for (let i = 0; i < parseRuns; i += 1) JSON.parse(text);
    // Time per parse: 10 ms for the five runs count as 2 ms, comparable with a refresh, which
    // parses once.
    parseTimes.push((workSoFar() - begin) / parseRuns);
  }
  const [time, parseTime] = [bestOf(times), bestOf(parseTimes)];
  const detail = `${time.toFixed(1)} ms, reading its text alone ${parseTime.toFixed(1)} ms`;
  printResult(
    'catalogue refresh of 1,500 pairs without a change',
    time / parseTime,
    'times as long',
    { atMost: 8 },
    detail,
  );
  printResult('drawings that it causes', changes, 'in all', { atMost: 0 });
};
