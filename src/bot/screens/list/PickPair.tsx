import { OrderPairType, setBotFilterInfo, useBotFilterInfo } from '@/bot/list/botFilter';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SearchSymbolView } from '@/order/views/filter/SearchSymbolView';

/** Narrows the list of bots to any pair, be it of the spot market or of futures. */
export default function PickPair({ onDone }: { onDone: () => void }) {
  const { pair, orderPairType } = useBotFilterInfo();
  return (
    <SearchSymbolView
      select={(orderPairType === OrderPairType.current && pair?.symbol) || ''}
      filterType="all"
      onlyPairs
      tellsMarket
      onSelect={({ symbol }) => {
        setBotFilterInfo({
          pair: SymbolDataProvider.getSymbol(symbol),
          orderPairType: OrderPairType.current,
        });
        onDone();
      }}
      onClose={onDone}
    />
  );
}
