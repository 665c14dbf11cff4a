import { useMaxLeverages } from '@/futures/pair/useMaxLeverages';
import { SymbolTag } from '@/market/views/pair/SymbolTag';

/** Maximum leverage of a perpetual. Hidden while loading. */
export const LeveragePill = ({ symbol }: { symbol: string }) => {
  const leverage = useMaxLeverages()(symbol);
  return leverage === undefined ? null : <SymbolTag text={leverage} />;
};
