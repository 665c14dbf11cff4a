import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VolatileText } from '@/component/text/VolatileText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useCloseMarketList, useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { SearchCoinFromPage } from '@/market/screens/picker/SearchCoinFromPage';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { ChangeBadge } from '@/market/views/pair/ChangeBadge';
import { DateUtils } from '@/network/date/DateUtils';

export interface RightColumnProps {
  item: ExchangeSymbol;
  /** The row can be seen: its figures move. */
  visible: boolean;
  /** How much the pair has risen or fallen, as a ratio. */
  change?: number;
  /** The next funding rate, where it is shown. */
  futuresIndex?: number | 'unknown';
  /** When the pair was listed takes the place of its change. */
  showOnlineAt?: boolean;
  /** A US-stock token shows its change also while it does not trade. */
  disableUSStockTokenNewDisplay?: boolean;
  from?: string;
}

const isStock = (symbol: ExchangeSymbol) =>
  USStocksTokenUtils.isUSStocksTokenSpot(symbol) || USStocksTokenUtils.isUSStocksTokenFuture(symbol);

/** Why a US-stock token can't be traded now. */
const useStockPause = ({ item, visible, from }: RightColumnProps) => {
  const isClosed = useCloseMarketList(visible).includes(item.symbol);
  const isMaintained = useMaintainSymbolList(visible).includes(item.symbol);
  if (isClosed) return 'non_trading_day_button_text';
  return isMaintained && from === SearchCoinFromPage.BOT_BONUS_AI_SELECTOR
    ? 'dual_maintenance_web'
    : undefined;
};

const FundingRate = ({ change, futuresIndex }: RightColumnProps) => {
  const style = useStyle(styles);
  const num = useNum();
  const isKnown = change !== undefined && Number.isFinite(change);
  return (
    <View style={style.figures}>
      <VolatileText value={isKnown ? change : 0} style={style.change}>
        {isKnown ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--'}
      </VolatileText>
      <Text style={style.rate}>
        {futuresIndex === 'unknown' ? '--' : num(futuresIndex, { style: 'percent', precision: 4, pad: true })}
      </Text>
    </View>
  );
};

const OnlineAge = ({ item }: RightColumnProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const age = DateUtils.formatOnlieAtToLatest({
    onlineAt: item.online_at,
    $st: (id, values) => st(id, values, id),
  });
  return (
    <View style={style.figures}>
      <Text style={style.rate}>{age || '--'}</Text>
    </View>
  );
};

const Figures = (props: RightColumnProps) => {
  if (props.showOnlineAt) return <OnlineAge {...props} />;
  if (props.futuresIndex !== undefined) return <FundingRate {...props} />;
  return <ChangeBadge pair={props.item.symbol} change={props.change} isLive={props.visible} />;
};

const StockColumn = (props: RightColumnProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const pause = useStockPause(props);
  if (!pause) return <Figures {...props} />;
  return (
    <View style={style.pause}>
      <Text numberOfLines={2} style={style.pauseText}>
        {st(pause)}
      </Text>
    </View>
  );
};

/** What a list tells of a pair at the end of its row. */
export const RightColumn = (props: RightColumnProps) =>
  isStock(props.item) && !props.disableUSStockTokenNewDisplay ? (
    <StockColumn {...props} />
  ) : (
    <Figures {...props} />
  );

const styles = createStyles((t) => ({
  figures: { minWidth: 80, alignItems: 'flex-end', gap: 2 },
  change: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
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
