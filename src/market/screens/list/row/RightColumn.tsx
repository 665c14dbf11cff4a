import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VolatileText } from '@/component/text/VolatileText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useCloseMarketList, useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { DateUtils } from '@/network/date/DateUtils';
import { ChangeBadge } from '../../../views/pair/ChangeBadge';
import { SearchCoinFromPage } from '../../picker/SearchCoinFromPage';

export interface RightColumnProps {
  item: ExchangeSymbol;
  /** The row can be seen: its figures move. */
  visible: boolean;
  /** How much the pair has risen or fallen, as a ratio. */
  change?: number;
  /** The next funding rate, where it is shown. */
  futuresIndex?: number;
  /** When the pair was listed takes the place of its change. */
  showOnlineAt?: boolean;
  /** A US-stock token shows its change also while it does not trade. */
  disableUSStockTokenNewDisplay?: boolean;
  from?: string;
}

const isStock = (symbol: ExchangeSymbol) =>
  USStocksTokenUtils.isUSStocksTokenSpot(symbol) || USStocksTokenUtils.isUSStocksTokenFuture(symbol);

/** Why a US-stock token can't be traded now. */
const useStockPause = ({ item, visible, from, disableUSStockTokenNewDisplay }: RightColumnProps) => {
  const isAsked = visible && isStock(item) && !disableUSStockTokenNewDisplay;
  const isClosed = useCloseMarketList(isAsked).includes(item.symbol);
  const isMaintained = useMaintainSymbolList(isAsked).includes(item.symbol);
  if (!isStock(item) || disableUSStockTokenNewDisplay) return undefined;
  if (isClosed) return 'non_trading_day_button_text';
  return isMaintained && from === SearchCoinFromPage.BOT_BONUS_AI_SELECTOR
    ? 'dual_maintenance_web'
    : undefined;
};

const FundingRate = ({ change, futuresIndex }: RightColumnProps) => {
  const style = useStyle(styles);
  const { $num } = useTranslators();
  const isKnown = change !== undefined && Number.isFinite(change);
  return (
    <View style={style.figures}>
      <VolatileText value={isKnown ? change : 0} style={style.change}>
        {isKnown ? $num(change, { style: 'percent', precision: 2, pad: true }) : '--'}
      </VolatileText>
      <Text style={style.rate}>{$num(futuresIndex, { style: 'percent', precision: 4, pad: true })}</Text>
    </View>
  );
};

/** What a picker tells of a pair at the end of its row. */
export const RightColumn = (props: RightColumnProps) => {
  const { item, change, visible, futuresIndex, showOnlineAt } = props;
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const pause = useStockPause(props);
  if (pause)
    return (
      <View style={style.pause}>
        <Text numberOfLines={2} style={style.pauseText}>
          {$st(pause)}
        </Text>
      </View>
    );
  if (showOnlineAt) {
    const age = DateUtils.formatOnlieAtToLatest({
      onlineAt: item.online_at,
      $st: (id, values) => $st(id, values, id),
    });
    return (
      <View style={style.figures}>
        <Text style={style.rate}>{age || '--'}</Text>
      </View>
    );
  }
  if (futuresIndex !== undefined) return <FundingRate {...props} />;
  return <ChangeBadge pair={item.symbol} change={change} isLive={visible} />;
};

const styles = createStyles((t) => ({
  figures: { minWidth: 80, alignItems: 'flex-end', gap: 2 },
  change: { fontSize: 14, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'], color: t.secondary },
  pause: {
    width: 80,
    minHeight: 35,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: t.secondary,
  },
  pauseText: { fontSize: 11, lineHeight: 14, fontWeight: '600', textAlign: 'center', color: t.bg },
}));
