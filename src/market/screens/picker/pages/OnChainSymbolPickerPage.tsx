import { useParams } from '@/base/route/useParams';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { SymbolPickerWithTabs } from './SymbolPickerWithTabs';

/** Page for selecting a pair that is traded on a blockchain: a meme coin, or a token of a US stock. */
export default function OnChainSymbolPickerPage() {
  const { map } = useSymbolDataV2().memeSymbolData;
  return (
    <SymbolPickerWithTabs
      {...useParams('OnChainSymbolPicker')}
      isListed={(symbol) => map.has(symbol.symbol) || USStocksTokenUtils.isUSStocksTokenSpot(symbol)}
    />
  );
}
