/*
 * Checks the requests for market data: states of pairs, transferable coins, fees, precision,
 * funding rates and tickers. The table covers successful answers, for the own market and for other
 * exchanges. The last test makes the server fail once, to check that the error reaches the caller.
 */
import { expect, test } from 'vitest';
import {
  anyNumber,
  btc,
  get,
  listWith,
  numericText,
  ownMarket,
  testResponses,
  tradeApiForTests,
} from './tradeApiForTests';

/**
 * `sandbox` is needed only to add the fault in the last test.
 */
const { api, sandbox } = await tradeApiForTests();

// DOT/BTC has status 2 both when requested alone and in `spotCoins`, while BTC/USDT has 0. The
// precision is requested in lower case but must be found all the same, and an unknown pair gives
// undefined instead of an error.
testResponses([
  ['returns the state of a pair', () => api.querySymbolStatus(btc), { ...btc, status: 0 }],
  [
    'returns a pair under maintenance',
    () => api.querySymbolStatus({ base: 'DOT', quote: 'BTC' }),
    { status: 2 },
  ],
  ['returns the states of all pairs', () => api.querySymbolsStatus(), listWith(btc)],
  [
    'returns coins that can be transferred between spot and futures',
    () => api.queryCoinTransferInfo(),
    {
      futureCoins: listWith({ coin: 'BTC' }),
      // Pairs that can't be traded now.
      spotCoins: [{ base: 'DOT', quote: 'BTC', status: 2 }],
    },
  ],
  ['returns the fees of Velkor', () => api.queryExchangeFeeRate(ownMarket), 0.0005],
  ['returns the fees of another exchange', () => api.queryExchangeFeeRate('bybit'), 0.0005],
  [
    'returns the fees of a pair',
    () => api.queryVelkorFeeRate('BTC', 'USDT'),
    { makerFeeRate: '0.0005', takerFeeRate: '0.001' },
  ],
  ['returns the fees of perpetuals', () => api.requestSwapFee('bybit'), { maker: '0.0002' }],
  ['returns the pairs of another exchange', () => api.getExchangeSymbolsObservable('bybit'), listWith(btc)],
  ['returns the precision of a pair', () => api._getSymbolPrecisionData('btc', 'usdt'), btc],
  ['returns no precision for an unknown pair', () => api._getSymbolPrecisionData('BTC', 'NOT'), undefined],
  [
    'returns the funding rate',
    () => api.queryFutureFundingRate('BTC', 'USDT', ownMarket),
    { funding_rate: numericText, time: anyNumber },
  ],
  [
    'returns the funding rate at another exchange',
    () => api.queryFutureFundingRate('BTC', 'USDT', 'bybit'),
    { funding_rate: numericText },
  ],
  [
    'returns the tickers',
    () => api.queryTickerWithSymbolList([{ ...btc, market: ownMarket }]),
    [{ ...btc, latest: anyNumber, fullName: 'Bitcoin' }],
  ],
  [
    'returns current tickers',
    () => api.getTickerListByHMServerObservable([btc]),
    [{ ...btc, latest: anyNumber }],
  ],
]);

test('does not return all coins as transferable after a failed request', async () => {
  // Added directly before the request, as `times: 1` limits the fault to a single answer.
  sandbox.faults.add({ path: '/publicApiHost/spot_futures_coins/', kind: 'errorCode', code: -7, times: 1 });
  // `spotCoins` names the pairs to exclude. If the error became an empty list, no pair would seem
  // excluded, so the request must reject with the server's code.
  await expect(get(api.queryCoinTransferInfo())).rejects.toMatchObject({ code: -7 });
});
