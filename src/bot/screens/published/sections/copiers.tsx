/*
 * Ranks the copiers of a published bot in two forms: a podium for the bot's page, and a complete
 * list that can switch between investment and profit. Both get their copiers from `useCopiers`,
 * which is told the ranking and whether the page is active. A copier's place follows from the
 * order of that list, not from a field of the copier. Pressing the podium opens the page with the
 * complete list.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type Copier, CopyTradeInvestmentRankingType, useCopiers } from '@/bot/published/copiers';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { ProfitAmount } from '@/bot/screens/detail/records/ProfitAmount';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { CurrencyText } from '@/component/text/CurrencyText';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { coinName } from '@/market/pair/coinName';
import { balanceFormat } from '@/network/number/moneyFormat';
import { Section, useLatestRowsOptions } from './Section';

interface RankedCopierProps {
  copier: Copier;
  /** Place in the ranking, from 1. */
  position: number;
}

/**
 * Each place after the first starts 12 lower, which forms the steps of the podium: the padding is
 * 0 for position 1, 12 for position 2 and 24 for position 3. The first place also has a larger
 * medal.
 */
const PodiumPlace = ({ copier: { name, invested, coin }, position }: RankedCopierProps) => {
  const num = useNum();
  const style = useStyle(styles);
  // Only an undefined investment is shown as dashes. Zero is still formatted as an amount.
  return (
    <View style={[style.position, { paddingTop: (position - 1) * 12 }]}>
      <View style={[style.medal, position === 1 && style.first]}>
        <Text style={style.number}>{num(position)}</Text>
      </View>
      <Text style={style.name} numberOfLines={1}>
        {name}
      </Text>
      <ShrinkingText style={style.amount}>
        {invested === undefined ? '--' : num(invested, { short: true, coin: coinName(coin) })}
      </ShrinkingText>
    </View>
  );
};

/** Top three copiers by investment, with the first in the middle. Renders nothing if there are fewer. */
export const TopCopiers = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { listData } = useCopiers(bot, 'investment_rank', usePageActive());
  // `Section` offers the same options to lists through a context. The podium isn't such a list, so
  // it takes `onAll` directly and has no use for the row count.
  const { onAll } = useLatestRowsOptions(bot, 'copiers');
  // `listData` can be undefined, and the empty array then leaves all three places undefined, so
  // the next line renders nothing.
  const [first, second, third] = listData ?? [];
  if (!first || !second || !third) return null;
  // The order of the children sets the places from left to right, so each needs an explicit
  // `position`. The whole podium is a single link, and its label names it for screen readers.
  return (
    <Section bot={bot} title={st('published_copiers')} list="copiers">
      <TouchableOpacity role="link" aria-label={st('published_copiers')} onPress={onAll} style={style.podium}>
        <PodiumPlace copier={second} position={2} />
        <PodiumPlace copier={first} position={1} />
        <PodiumPlace copier={third} position={3} />
      </TouchableOpacity>
    </Section>
  );
};

const CopierRow = ({ copier, position }: RankedCopierProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { name, invested, profit, coin } = copier;
  // The format of the investment depends on its size and coin, so the check for undefined has to
  // come before `balanceFormat`. The profit is passed on unchecked.
  return (
    <View style={style.row}>
      <Text style={style.rank}>{num(position)}</Text>
      <Text style={[style.name, style.wide]} numberOfLines={1}>
        {name}
      </Text>
      <View style={style.figures}>
        <CurrencyText
          text={invested === undefined ? '--' : num(invested, balanceFormat(invested, coinName(coin)))}
          currency={coinName(coin)}
        />
        <View style={style.profit}>
          <Text style={style.quiet}>{st('word_profit')}</Text>
          <ProfitAmount amount={profit} coin={coinName(coin)} />
        </View>
      </View>
    </View>
  );
};

/**
 * The keys are the values of `CopyTradeInvestmentRankingType`, from which the choices are built,
 * so a ranking added there needs a title here. `as const` keeps the message ids as literal types
 * instead of plain strings.
 */
const titles = {
  investment_rank: 'published_copiers_invested',
  profit_rank: 'published_copiers_profit',
} as const;

/** Ranking of copiers by investment or profit. */
export const BotInvestAmountRankView = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  // Starts with the ranking that the podium uses, so a user who comes from there first sees the
  // same order.
  const [rank, setRank] = useState<CopyTradeInvestmentRankingType>('investment_rank');
  const copiers = useCopiers(bot, rank, usePageActive());
  // A change of `rank` also changes the list's key, which mounts a new list, so no state such as
  // the scroll position carries over to the other ranking. Names alone may not be unique, so the
  // row keys include the index: two copiers named Ann at indexes 0 and 4 get "0/Ann" and "4/Ann".
  return (
    <View style={{ flex: 1 }}>
      <ChoicePills
        choices={Object.values(CopyTradeInvestmentRankingType).map((key) => ({
          key,
          title: st(titles[key]),
        }))}
        chosen={rank}
        onChoose={setRank}
      />
      <PagedList
        key={rank}
        list={copiers}
        keyExtractor={({ name }, i) => `${i}/${name}`}
        renderItem={({ item, index }) => <CopierRow copier={item} position={index + 1} />}
        emptyState={st('published_copiers_none')}
      />
    </View>
  );
};

/**
 * Some styles are applied on top of others and rely on coming later in the array: `first` enlarges
 * and recolours `medal`, and `wide` replaces the font and colour of `name`. Each medal's radius is
 * half its size, which makes it a circle.
 */
const styles = createStyles((t) => ({
  podium: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  position: { flex: 1, alignItems: 'center', gap: 4 },
  medal: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
  first: { width: 40, height: 40, borderRadius: 20, backgroundColor: t.fill },
  number: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  name: { ...font.label, color: t.secondary },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  rank: {
    minWidth: 24,
    ...font.body,
    fontWeight: '600',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  wide: { flex: 1, ...font.body, color: t.accent },
  figures: { alignItems: 'flex-end', gap: 4 },
  profit: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  quiet: { ...font.label, color: t.secondary },
}));
