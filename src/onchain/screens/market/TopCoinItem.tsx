import { type ComponentType, createContext, use } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletFormatters } from '@/onchain/amounts';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { TokenName } from '@/onchain/views/token/TokenName';
import { RowFigures } from '@/onchain/views/token/TokenRow';
import { TokenStar } from '@/onchain/views/token/TokenStar';
import { ChangeBadge } from './ChangeBadge';
import { HotTrendBuyInfoView } from './recentBuyers';
import { SmartMoneyHints } from './SmartMoneyHints';

/** Values in the rows of a ranking, which depend on its period and sort order. */
export interface RankColumns {
  /** Field with the price change, in percent. */
  change: 'price_1h' | 'price_24h';
  /** Title of the period of `change`, if it differs from the period of the ranking. */
  changePeriod?: PlainMessageId;
  /** Value below the price. `useFigureText` has its text. */
  figure: 'volume' | 'market_cap' | 'liquidity' | 'swaps';
}
export const RankColumnsContext = createContext<RankColumns>({ change: 'price_24h', figure: 'volume' });

const useFigureText = (token: RankedToken, figure: RankColumns['figure']): string => {
  const st = useStr();
  const { dollars, amount } = useWalletFormatters();
  const value = token[figure];
  if (figure === 'swaps') return st('onchain_figure_swaps', { value: amount(value) });
  const inDollars = { value: dollars(value, { short: true }) };
  if (figure === 'liquidity') return st('onchain_figure_liquidity', inDollars);
  return st(figure === 'market_cap' ? 'onchain_figure_market_cap' : 'onchain_figure_volume', inDollars);
};

interface Props {
  token: RankedToken;
  /** Shows recent buyers of the token, by default among all successful traders. */
  Buyers?: ComponentType<{ token: RankedToken }>;
}

/** A token in a ranking, with its price and the trades of successful wallets. */
export const TopCoinItem = ({ token, Buyers = HotTrendBuyInfoView }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const { change, changePeriod, figure } = use(RankColumnsContext);
  const figureText = useFigureText(token, figure);
  const { token_address, price } = token;
  return (
    <View style={style.item}>
      <TouchableOpacity onPress={() => navigate('WalletCoinDetailPage', { token_address })} style={style.row}>
        <TokenName token={token} />
        <RowFigures detail={figureText}>{format.price(price)}</RowFigures>
        <View>
          <ChangeBadge percent={token[change]} />
          {changePeriod && (
            <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={style.period}>
              {st(changePeriod)}
            </Text>
          )}
        </View>
      </TouchableOpacity>
      <View style={style.more}>
        <SmartMoneyHints token={token} />
        <Buyers token={token} />
        <View style={style.star}>
          <TokenStar token={token} />
        </View>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  item: {
    marginHorizontal: 16,
    paddingTop: 10,
    paddingBottom: 4,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  period: { ...font.tag, textAlign: 'center', color: t.secondary },
  // Aligned with the token's name.
  more: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingStart: 48 },
  star: { marginStart: 'auto', marginEnd: -12, marginVertical: -4 },
}));
