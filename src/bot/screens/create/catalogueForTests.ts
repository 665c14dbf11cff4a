/*
 * Builds a small catalogue of four pairs, covering spot, on-chain and both kinds of futures, and
 * publishes it before the tests of a file run. Tests can import single pairs to refer to the same
 * objects that the forms find.
 */
import { beforeAll } from 'vitest';
import { EmptyExchangeSymbolData, type ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolType } from '@/network/edition/edition';

const futures = { symbolType: ExchangeSymbolType.future_perpetual };
export const btcPerpetual = pairForTests('BTC.PERP/USDT', futures);
export const btcPair = pairForTests('BTC/USDT');
const coinMarginedPair = pairForTests('USDT.PERP/BTC', futures);
// The server's tag for on-chain pairs.
const onChainPair = pairForTests('FUN/USDT', { tags: ['snarlow'] });

const pairs = [btcPerpetual, btcPair, coinMarginedPair, onChainPair];
/**
 * The empty catalogue supplies the remaining fields of each section, so only the symbols and the
 * loaded state are set here. A further pair has to be added to `pairs` and to its section.
 */
const { spotSymbolData, memeSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;
export const catalogue: ExchangeSymbolData = {
  allSymbols: pairs,
  symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  spotSymbolData: { ...spotSymbolData, symbols: [btcPair], isLoaded: true },
  memeSymbolData: { ...memeSymbolData, symbols: [onChainPair], isLoaded: true },
  futurePSymbolData: { ...futurePSymbolData, symbols: [btcPerpetual, coinMarginedPair], isLoaded: true },
};

/** Lets the forms for new bots find the pairs of `catalogue`. */
export const catalogueForTests = () => beforeAll(() => SymbolDataProvider.data$.next(catalogue));
