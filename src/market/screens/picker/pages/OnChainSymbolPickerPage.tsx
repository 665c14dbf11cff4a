import { useParams } from '@/base/route/useParams';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { SymbolPickerWithTabs } from './SymbolPickerWithTabs';

/** Chooses a pair that is traded on a chain: a meme coin, or the token of a stock. */
export default function OnChainSymbolPickerPage() {
  const { map } = useSymbolDataV2().memeSymbolData;
  return (
    <SymbolPickerWithTabs
      {...useParams('OnChainSymbolPicker')}
      isListed={(symbol) => map.has(symbol.symbol) || USStocksTokenUtils.isUSStocksTokenSpot(symbol)}
    />
  );
}
