import { OrderPairType, setBotFilterInfo, useBotFilterInfo } from '@/bot/list/botFilter';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SearchSymbolView } from '@/order/views/filter/SearchSymbolView';

/** Selects a spot or futures pair as a filter of the bot list. */
export default function PickPair({ onDone }: { onDone: () => void }) {
  const { pair, orderPairType } = useBotFilterInfo();
  return (
    <SearchSymbolView
      // `current` is the filter for this pair only. With `others`, the list hides its bots.
      select={(orderPairType === OrderPairType.current && pair?.symbol) || ''}
      filterType="all"
      onlyPairs
      // Distinguishes spot and futures pairs of the same coins.
      showsMarket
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
