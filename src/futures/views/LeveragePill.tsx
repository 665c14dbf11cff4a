import { useMaxLeverages } from '@/futures/pair/useMaxLeverages';
import { SymbolTag } from '@/market/views/pair/SymbolTag';

/** The highest leverage of a perpetual, once it is known. */
export const LeveragePill = ({ symbol }: { symbol: string }) => {
  const leverage = useMaxLeverages()(symbol);
  return leverage === undefined ? null : <SymbolTag text={leverage} />;
};
