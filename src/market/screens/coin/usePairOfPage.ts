import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';

interface Params {
  symbol?: ExchangeSymbol;
  /** Key of the pair in the address, such as "BTC/USDT". After a reload, pages get only this. */
  pair?: string;
}

/** Returns the pair of a page. Prefers the catalogue's record, which is more recent; pairs that are not listed yet lack one. */
export const usePairOfPage = ({ symbol: record, pair }: Params = {}): ExchangeSymbol | undefined => {
  const listed = useSymbolInfo(record?.symbol ?? pair);
  // Links can contain a text instead of the record.
  return listed ?? (record?.base ? record : undefined);
};
