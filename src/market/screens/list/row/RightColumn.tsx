import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useCloseMarketList, useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { type DynamicSortKey, lastColumns, type PairRowData } from '@/market/screens/list/columns';
import { SearchCoinFromPage } from '@/market/screens/picker/SearchCoinFromPage';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';

export interface RightColumnProps extends PairRowData {
  column?: DynamicSortKey;
  /** Shows the change of a US stock token even while its market is closed. */
  disableUSStockTokenNewDisplay?: boolean;
  /** The page that opened the picker, if the row is in one. */
  from?: string;
}

const isStock = (symbol: ExchangeSymbol) =>
  USStocksTokenUtils.isUSStocksTokenSpot(symbol) || USStocksTokenUtils.isUSStocksTokenFuture(symbol);

/** Text id of the reason why a US stock token can't be traded now. */
const usePauseReason = ({ item, visible, from }: RightColumnProps) => {
  const isClosed = useCloseMarketList(visible).includes(item.symbol);
  const isMaintained = useMaintainSymbolList(visible).includes(item.symbol);
  if (isClosed) return 'non_trading_day_button_text';
  // Only displayed when choosing the pair of a futures grid that is paid by a bonus. Other lists keep showing the figures: the app
  // explains the maintenance when the user opens or trades the pair.
  const isMaintenanceShown = from === SearchCoinFromPage.BOT_BONUS_AI_SELECTOR;
  return isMaintained && isMaintenanceShown ? 'dual_maintenance_web' : undefined;
};

const Figures = ({ column = 'changed', ...figures }: RightColumnProps) => {
  const { Figures: ColumnFigures } = lastColumns[column];
  return <ColumnFigures {...figures} />;
};

const StockColumn = (props: RightColumnProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const pause = usePauseReason(props);
  if (!pause) return <Figures {...props} />;
  return (
    <View style={style.pause}>
      <Text numberOfLines={2} style={style.pauseText}>
        {st(pause)}
      </Text>
    </View>
  );
};

/** Last column of a row. For US stock tokens, shows if they can't be traded. */
export const RightColumn = (props: RightColumnProps) =>
  isStock(props.item) && !props.disableUSStockTokenNewDisplay ? (
    <StockColumn {...props} />
  ) : (
    <Figures {...props} />
  );

const styles = createStyles((t) => ({
  pause: {
    width: 80,
    minHeight: 35,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.secondary,
  },
  pauseText: { ...font.tag, fontWeight: '600', textAlign: 'center', color: t.bg },
}));
