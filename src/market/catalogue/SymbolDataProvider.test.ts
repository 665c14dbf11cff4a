/*
 * Runs the real catalogue against a local sandbox server, from the requests of the three providers
 * to the joined snapshot in `data$`. The providers and `data$` exist once per module, so the first
 * test has to check the empty state before it calls `init`. The second test needs only the server,
 * not the catalogue.
 */
import { lastValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { EmptyExchangeSymbolData } from './ExchangeSymbolData';
import { getMarketCustomizedQuotation } from './marketRequests';
import { SymbolDataProvider } from './SymbolDataProvider';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // The origin is known only once the sandbox runs, and has to be set before the first request.
  setDependenciesForTests(sandbox.origin);
});
afterAll(() => sandbox.close());

test('joins the three market lists into one catalogue', async () => {
  const { data$, getSymbol, getCoinDisplay } = SymbolDataProvider;
  expect(data$.value).toBe(EmptyExchangeSymbolData);
  expect(getSymbol('BTC/USDT')).toBeUndefined();
  SymbolDataProvider.init();
  // The markets load separately and `data$` also emits while some are still empty, so this repeats
  // until all three have pairs.
  await vi.waitFor(() => {
    const { spotSymbolData, memeSymbolData, futurePSymbolData } = data$.value;
    for (const { symbols } of [spotSymbolData, memeSymbolData, futurePSymbolData])
      expect(symbols).not.toEqual([]);
  });

  const { allSymbols, symbolMap, spotSymbolData, memeSymbolData, futurePSymbolData } = data$.value;
  // The number of pairs in the three lists of the sandbox.
  expect(allSymbols).toHaveLength(1760);
  // A pair listed by two markets would be counted once, so the total also shows that no key occurs
  // twice.
  expect(symbolMap.size).toBe(1760);
  expect(spotSymbolData.quotes).toEqual(['BTC', 'ETH', 'USDT']);
  expect(memeSymbolData.quotes).toEqual(['USDT']);
  // BTC is the quote of pairs such as SOL.PERP/BTC. The quotes of coin-margined pairs are left out. VAVERU is the demo currency.
  expect(futurePSymbolData.quotes).toEqual(['BTC', 'USDT', 'VAVERU']);

  // Limits and decimals are those of the sandbox's catalogue.
  expect(getSymbol('BTC', 'USDT')).toMatchObject({
    symbolType: 'spot',
    isSpot: true,
    limit: { cost: { min: '5' } },
  });
  // The type is set per pair, so it can differ from the `spot` type of the market that lists it.
  expect(getSymbol('BTC3M/USDT')).toMatchObject({ symbolType: 'leveraged_coin', isLeverage: true });
  // A coin-margined pair: its margin is paid in BTC.
  expect(getSymbol('USDT.PERP', 'BTC')).toMatchObject({
    symbolType: 'future_perpetual',
    precision: getSymbol('BTC/USDT')?.precision,
    quoteDisplay: 'BTC',
    options: { futuresMode: 'coin_margin' },
  });
  expect(getSymbol('BTC.PERP/VAVERU')).toMatchObject({
    baseDisplay: 'BTC',
    originData: { max_impact_limit: '0.1' },
  });
  // A coin without a name in the catalogue is returned as it is, like "none".
  expect(['VAVERU', 'BTC', 'none'].map(getCoinDisplay)).toEqual(['VUSD', 'BTC', 'none']);
});

test('returns the market menu and the rules of tags', async () => {
  // Waits for the request to complete, and fails the test if it ends in an error or without a
  // value.
  const { menus, tagRules } = await lastValueFrom(getMarketCustomizedQuotation(AuthType.None));
  expect(menus.spot_meme?.[0]).toEqual({ id: 'SpotSnarlow', tags: ['snarlow'] });
  expect(tagRules.us_token_contract?.trade_time?.tz).toBe('UTC-5');
});
