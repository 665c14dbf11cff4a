/*
 * Shows cards with the user's invitation figures and, below them, the level with the rates for
 * spot and futures. The texts come ready for display from the hooks in `figures`, and this code
 * arranges them by position, so the order of the arrays there matters. The two parts depend on
 * different data: the cards need `baseInfo`, the rates need `levelInfo`, and one can appear
 * without the other once loading is over.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { Card } from '@/component/layout/Card';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { BaseInfo, LevelInfo } from '@/rewards/referrals/rebateRecords';
import { type FigureCard, type RateRow, useDisplayRate, useInvitationData } from './figures';
import { Section } from './Section';

/**
 * Tapping the title explains the figure. The last two lines are left out when undefined: a change
 * of 0 yesterday comes as undefined from `useInvitationData`, so no "+0" appears.
 */
const Figure = ({ title, tip, value, diffValue, note }: FigureCard) => {
  const style = useStyle(styles);
  return (
    <Card style={style.figure}>
      <DottedUnderlineText value={title} onPress={() => showExplanation({ title, content: tip })} />
      <Text style={style.value}>{value}</Text>
      {diffValue !== undefined && <Text style={style.yesterdayChange}>{diffValue}</Text>}
      {note !== undefined && <Text style={style.note}>{note}</Text>}
    </Card>
  );
};

/** The user's rate for a product, and the monthly volume that decides on the next level. */
const Rate = ({ name, rows }: { name: string; rows: readonly RateRow[] }) => {
  const style = useStyle(styles);
  // The first row is the level, which the section's title shows.
  const [, rate, monthlyVolume] = rows;
  // The rate is shown without its title, so the label adds the title for screen readers. The `?.`
  // covers rows that are missing from the array; `InvitedOverview` renders this card only when
  // there is a level, and then both arrays have three rows.
  return (
    <Card style={style.figure}>
      <Text style={style.note}>{name}</Text>
      <Text aria-label={`${rate?.title} ${rate?.value}`} style={style.value}>
        {rate?.value}
      </Text>
      <Text style={style.note}>{`${monthlyVolume?.title} ${monthlyVolume?.value}`}</Text>
    </Card>
  );
};

interface Props {
  baseInfo?: BaseInfo;
  levelInfo?: LevelInfo;
  isLoading: boolean;
}

/** Statistics of the user's invitations, and the current rates. */
export const InvitedOverview = ({ baseInfo, levelInfo, isLoading }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // These hooks accept undefined and return empty arrays for it. They have to stay above the early
  // return, because React needs the same hooks in the same order on every render.
  const { amountD: amounts, countD: friendCounts } = useInvitationData(baseInfo);
  const { spot, futures } = useDisplayRate(levelInfo);
  // Spot and futures start with the same level row, so either would do. It is undefined without
  // `levelInfo`, which hides the whole section of rates.
  const [level] = spot;
  // The first amount is the total rebate, which the banner above the tabs shows.
  const tradingVolumes = amounts.slice(1);
  // Placeholders appear only before the first data. During a later reload the old figures stay,
  // and if loading ends without `baseInfo`, the cards are simply left out.
  if (!baseInfo && isLoading)
    return (
      <View style={style.rows}>
        <SkeletonCard height={88} />
        <SkeletonCard height={88} />
        <SkeletonCard height={120} />
      </View>
    );
  return (
    <>
      {baseInfo && (
        <View style={style.rows}>
          {[friendCounts, tradingVolumes].map((figures) => (
            <View key={figures[0]?.title} style={style.figures}>
              {figures.map((figure) => (
                <Figure key={figure.title} {...figure} />
              ))}
            </View>
          ))}
        </View>
      )}
      {level && (
        <Section title={`${level.title}: ${level.value}`}>
          <View style={style.figures}>
            <Rate name={st('rebate_lineChart_desc_spot')} rows={spot} />
            <Rate name={st('rebate_futures_and_bots')} rows={futures} />
          </View>
        </Section>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  rows: { gap: 8, paddingHorizontal: 16 },
  figures: { flexDirection: 'row', gap: 8 },
  figure: { flexGrow: 1, flexBasis: 0, minWidth: 0, gap: 2 },
  value: {
    marginTop: 4,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  yesterdayChange: { ...font.label, color: t.increase, fontVariant: ['tabular-nums'] },
  note: { ...font.label, color: t.secondary },
}));
