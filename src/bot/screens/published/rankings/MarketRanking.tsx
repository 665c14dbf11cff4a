/*
 * Ranks markets by the returns of their bots and lets the user narrow them by kind and period. The
 * two tab bars change one `choice` object, which is passed to the ranking hook and so determines
 * the list. Each row stands for a market but takes its name, icon, chart and destination from that
 * market's best bot.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { unknownText } from '@/bot/card/figureTexts';
import { type MarketChoice, type RankedMarket, useMarketRankData } from '@/bot/published/rankings/rankings';
import { ExpertLink } from '@/community/views/ExpertLink';
import { LinkCard, LinkCardName } from '@/component/button/LinkCard';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { TagView } from '@/component/text/TagView';
import { pairText } from '@/market/pair/coinName';
import { openPublished } from './openRankedBot';
import { ReturnWithChart } from './RankedRow';
import { RankItemIndex } from './RankItemIndex';

/** Share of profitable bots in a market, as a bar. */
const ProfitableShare = ({ bots, gaining }: RankedMarket) => {
  // The counts serve directly as flex weights: with 30 of 40 bots gaining, the parts are 30 and
  // 10, or three quarters and one. A part of 0 is omitted so that the gap doesn't show beside a
  // full bar. If a count is `NaN`, comparisons with it are false and its parts are left out.
  const style = useStyle(styles);
  return (
    <View aria-hidden style={style.bar}>
      {gaining > 0 && <View style={[style.gaining, { flex: gaining }]} />}
      {gaining < bots && <View style={[style.losing, { flex: bots - gaining }]} />}
    </View>
  );
};

const MarketRow = ({ market, index }: { market: RankedMarket; index: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `best` is a whole ranked bot, so it can be opened and charted like a row of the other
  // rankings.
  const { best, bots, gaining } = market;
  // The base tells the kind of market: "BTC.PERP" gets the futures tag, and the part before the
  // dot, "BTC", selects the icon. A base without a dot is used whole and tagged as spot.
  return (
    <LinkCard onPress={() => openPublished(best)} style={style.row}>
      <RankItemIndex index={index} />
      <IconCoinMarket target={best.base.split('.')[0]} size={32} />
      <View style={style.texts}>
        <View style={style.line}>
          <LinkCardName numberOfLines={1} style={style.name}>
            {pairText(best)}
          </LinkCardName>
          <TagView>{st(best.base.endsWith('.PERP') ? 'word_futures' : 'word_spot')}</TagView>
        </View>
        <Text style={style.text}>
          {
            // False if one of the numbers is unknown: `NaN`.
            bots >= gaining ? st('rank_market_gaining', { gaining, bots }) : unknownText
          }
        </Text>
        <ProfitableShare {...market} />
        {best.leader !== '' && (
          <ExpertLink bot={best} text={st('copy_list_by', { name: best.leader })} textStyle={style.text} />
        )}
      </View>
      <ReturnWithChart bot={best} />
    </LinkCard>
  );
};

/**
 * The position of a kind is its tab index, in both directions: `indexOf` finds the selected tab,
 * and a pressed tab is looked up here. Reordering this list also moves the titles, which are made
 * from it.
 */
const kinds = ['all', 'spot', 'futures'] as const;
/**
 * Unlike the kinds, the titles of the periods are written out separately, so a change here has to
 * be repeated there.
 */
const periods = ['1D', 'all'] as const;

/** Markets ranked by the returns of their bots, each with its best bot. `first` contains the initially selected filters. */
export const MarketRanking = ({ first }: { first?: Partial<MarketChoice> }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `first` overrides the defaults key by key: `{ record_type: 'spot' }` starts with spot markets
  // and all periods. It is read on the first render only.
  const [choice, setChoice] = useState<MarketChoice>({ record_type: 'all', period: 'all', ...first });
  // Built on each render, so that the titles follow the current language.
  const names = { all: st('trade_bot_grid_all'), spot: st('word_spot'), futures: st('word_futures') };
  // Both tab bars update from the last state and replace one key, so choosing a period keeps the
  // kind and vice versa.
  return (
    <PagedList
      list={useMarketRankData(choice)}
      keyExtractor={({ best }) => best.id}
      renderItem={({ item, index }) => <MarketRow market={item} index={index} />}
      contentContainerStyle={style.list}
      header={
        <View style={style.choices}>
          <SliderTopBar
            items={kinds.map((kind) => ({ title: names[kind] }))}
            index={kinds.indexOf(choice.record_type)}
            onSelected={(tabIndex) =>
              setChoice((last) => ({ ...last, record_type: kinds[tabIndex] ?? 'all' }))
            }
            style={style.kinds}
          />
          <SliderTopBar
            // In the order of `periods`.
            items={[{ title: st('rank_one_day') }, { title: st('rank_since_start') }]}
            index={periods.indexOf(choice.period)}
            onSelected={(tabIndex) => setChoice((last) => ({ ...last, period: periods[tabIndex] ?? 'all' }))}
            style={style.periods}
          />
        </View>
      }
      emptyState={st('copy_list_none')}
    />
  );
};

/**
 * The weights 3 and 2 match the number of tabs in each bar, which gives all five tabs about the
 * same width.
 */
const styles = createStyles((t) => ({
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  choices: { flexDirection: 'row', gap: 8, paddingTop: 4, paddingBottom: 8 },
  kinds: { flex: 3 },
  periods: { flex: 2 },
  row: { minHeight: 84, paddingVertical: 12, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  bar: { flexDirection: 'row', height: 4, marginTop: 4, borderRadius: 2, overflow: 'hidden', gap: 1 },
  gaining: { backgroundColor: t.increase },
  losing: { backgroundColor: t.decrease },
}));
