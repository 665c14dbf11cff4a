import { SymbolTag } from '@/market/views/pair/SymbolTag';
import { useMaxLeverages } from '@/futures/pair/useMaxLeverages';

/** The highest leverage of a perpetual. */
export const LeveragePill = ({ symbol }: { symbol: string }) => (
  <SymbolTag text={useMaxLeverages()(symbol) ?? ''} />
);
