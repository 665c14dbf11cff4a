/*
 * Shows up to five tokens of one trending list at a time, with pills for switching between the
 * lists. The lists arrive as props, and one without tokens gets no pill. The user's choice is kept
 * in local state, but it is only a preference: each render derives from it the list that is really
 * shown, together with the action of the link below the rows. If no list has tokens, the whole
 * section is left out. Tapping a row opens the token's page by its address.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useWalletFormatters } from '@/onchain/amounts';
import { backToDecrease, backToHotRecommend, backToIncrease } from '@/onchain/backTo';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { Change } from '@/onchain/views/Change';
import { TokenName } from '@/onchain/views/token/TokenName';
import { Section } from './Section';

/**
 * These values link the pills, the state and `lists`. The compiler demands a list for a newly
 * added kind, because `lists` is a `Record`, but it doesn't demand an entry in `kinds`, without
 * which the new kind gets no pill.
 */
type TrendingCardKind = 'kol' | 'smart' | 'hot' | 'gain' | 'loss';

/** Opens the list of tokens bought by successful traders, also for `kol`: the market has no list for well-known traders. */
const toSmartBuys = () => navigate('TrelmMain', { screen: 'trelm_market', params: { naviTab: 'smartBuys' } });

/**
 * Lists of trending tokens, with a link to the complete list in the market. `kol`: bought by well-known traders. `smart`: traded
 * by successful ones.
 */
const kinds: readonly [TrendingCardKind, PlainMessageId, openAll: () => void][] = [
  ['kol', 'onchain_trending_kol', toSmartBuys],
  ['smart', 'onchain_trending_smart', toSmartBuys],
  ['hot', 'onchain_market_hot', backToHotRecommend],
  ['gain', 'onchain_market_up', backToIncrease],
  ['loss', 'onchain_market_down', backToDecrease],
];
/**
 * Applied after a list is chosen, in the order received: of 12 tokens the first 5 are shown, of 3
 * all.
 */
const maxTokens = 5;

const TrendingToken = ({ token }: { token: RankedToken }) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  // `price_24h` is the change of the price in percent.
  const { token_address, price_24h, swaps, volume } = token;
  return (
    <TouchableOpacity onPress={() => navigate('WalletCoinDetailPage', { token_address })} style={style.row}>
      <TokenName token={token} />
      <Change percent={price_24h} />
      <View style={style.figures}>
        <Text numberOfLines={1} style={style.swaps}>
          {st('onchain_figure_swaps', { value: format.amount(swaps) })}
        </Text>
        <Text numberOfLines={1} style={style.volume}>
          {format.dollars(volume, { short: true })}
        </Text>
      </View>
    </TouchableOpacity>
  );
};

interface Props {
  kolTrending: readonly RankedToken[];
  smartTrending: readonly RankedToken[];
  hotTrending: readonly RankedToken[];
  topCoinGain: readonly RankedToken[];
  topCoinLoss: readonly RankedToken[];
}

/** Trending tokens, by cause. */
export const TrendingCardView = (props: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [selected, setSelected] = useState<TrendingCardKind>();
  const lists: Record<TrendingCardKind, readonly RankedToken[]> = {
    kol: props.kolTrending,
    smart: props.smartTrending,
    hot: props.hotTrending,
    gain: props.topCoinGain,
    loss: props.topCoinLoss,
  };
  // Filtering keeps the order of `kinds`, which thereby also sets the default: if just `hot` and
  // `loss` have tokens, there are two pills, and `hot` is shown first.
  const availableKinds = kinds.filter(([kind]) => lists[kind].length > 0);
  // At first `selected` is undefined and matches nothing, so the first filled list is shown. The
  // same happens if the chosen list is empty: with `gain` chosen and just `smart` and `loss`
  // filled, `smart` is shown. As `selected` stays `gain`, that list reappears once it has tokens
  // again.
  const displayedEntry = availableKinds.find(([kind]) => kind === selected) ?? availableKinds[0];
  // This return has to stay below the hooks, since React needs the same hooks to run in each
  // render, also when the lists fill later.
  if (!displayedEntry) return null;
  const [displayedKind, , openAll] = displayedEntry;
  return (
    <Section title={st('onchain_trending')} period={st('onchain_period_24h')}>
      <ChoicePills
        choices={availableKinds.map(([key, title]) => ({ key, title: st(title) }))}
        chosen={displayedKind}
        onChoose={setSelected}
        style={style.pills}
      />
      <View>
        {lists[displayedKind].slice(0, maxTokens).map((token) => (
          <TrendingToken key={token.token_address} token={token} />
        ))}
        <TouchableOpacity onPress={openAll} style={style.all}>
          <Text style={style.allText}>{st('onchain_see_all')}</Text>
          <ChevronDown size={14} color={secondary} />
        </TouchableOpacity>
      </View>
    </Section>
  );
};

/**
 * Tabular digits are equally wide, so the right-aligned figures line up from row to row.
 */
const styles = createStyles((t) => ({
  pills: { marginTop: -8 },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  figures: { minWidth: 84, alignItems: 'flex-end', gap: 2 },
  swaps: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  volume: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  all: { height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  allText: { ...font.label, color: t.secondary },
}));
