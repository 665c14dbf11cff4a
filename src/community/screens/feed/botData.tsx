/*
 * Determines which return a bot's card shows and draws it together with the bot's copies. For bots
 * that invest in cycles, the yearly return comes from one of two queries, chosen by whether the
 * user is signed in; other bots use the value in their feed entry. Requests wait until the card is
 * visible. The hook for the return is separate from the view, so that other cards can show the
 * same figure in their own layout.
 */
import type { LucideIcon } from 'lucide-react-native';
import Coins from 'lucide-react-native/icons/coins';
import UsersRound from 'lucide-react-native/icons/users-round';
import { Text, View } from 'react-native';
import { defer, switchMap } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText, toneBySign } from '@/bot/card/figureTexts';
import { publishedReturns } from '@/bot/published/periods';
import type { ListedBot } from '@/community/feed/listedBot';
import { useLiveFigures } from '@/community/feed/liveFigures';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrNaN } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { useIsCardVisible } from './cardVisibility';

/** Categories of bots that invest in cycles, in dollars or BTC. Their yearly return says more than that of a single cycle. */
const cyclicCategories: ReadonlySet<string | undefined> = new Set(['auto_cycle', 'auto_cycle_bb']);

/** Yearly return, calculated from the bot's orders. Only for signed-in users: guests get the published one. */
const yearlyReturn = ({ id }: ListedBot): ServerQuery<number> => ({
  key: ['community', 'cycleReturn', id],
  // The calculation is a separate module that is imported when the query first runs. `defer`
  // matters because the query object is built on each render, even for bots that never need it; a
  // bare `import()` would start loading right then.
  queryFn: () =>
    defer(() => import('@/earn/dual/bot/cycleReturn')).pipe(switchMap(({ cycleReturn }) => cycleReturn(id))),
  staleTime: Infinity,
});

/** The return that a bot's card shows: since its start or, for bots that invest in cycles, per year. */
export const useBotCardViewProfitData = (bot: ListedBot, isVisible: boolean) => {
  const isYearly = bot.type === 'dual_auto' && cyclicCategories.has(bot.category);
  const isSignedIn = useIsLogin();
  // Hooks can't be called conditionally, so both queries below are always declared and at most one
  // is enabled.
  const isEnabled = isYearly && isVisible;
  const { data: calculated } = useQuery({ ...yearlyReturn(bot), enabled: isEnabled && isSignedIn });
  const { data: published } = useQuery({
    ...publishedReturns(bot),
    enabled: isEnabled && !isSignedIn,
    staleTime: Infinity,
  });
  // The two sources don't replace each other: while the calculation for a signed-in user is
  // pending or has failed, the rate is `NaN`, even if a published one is cached.
  const yearlyRate = isSignedIn ? (calculated ?? Number.NaN) : toNumberOrNaN(published?.apr);
  const returnRate = isYearly ? yearlyRate : bot.returnRate;
  // Rates are fractions, so 0.05 becomes 5 for the percentage. The tone can use the fraction, as
  // the factor doesn't change its sign.
  return {
    isYearly,
    value: percentText(returnRate * 100),
    tone: toneBySign(returnRate),
  };
};

const Count = ({ Icon, title, value }: { Icon: LucideIcon; title: string; value: string }) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const locale = useLocale();
  // The label contains the title, so that it stays available to screen readers where only the icon
  // is drawn.
  return (
    <View aria-label={`${title}: ${value}`} style={style.count}>
      {/* The German labels are too long for the card. */}
      {locale === 'de' ? <Icon size={14} color={secondary} /> : <Text style={style.text}>{title}</Text>}
      <Text style={style.value}>{value}</Text>
    </View>
  );
};

interface Props {
  bot: ListedBot;
  /** Font size of the return. */
  showType?: 'large' | 'small';
}

/** Return of a published bot, and the number and value of its copies. */
export const CopyBotCardBotDataView = ({ bot, showType = 'large' }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const isVisible = useIsCardVisible();
  // Each figure falls back on its own: live copies can appear next to the amount from the feed.
  const { copies = bot.copies, copiedAmount = bot.copiedAmount } = useLiveFigures(bot.id, isVisible);
  const { isYearly, value, tone } = useBotCardViewProfitData(bot, isVisible);
  return (
    <View style={style.data}>
      <View style={style.words}>
        <ShrinkingText
          style={[style.gain, showType === 'small' && style.small, tone !== 'plain' && style[tone]]}
        >
          {value}
        </ShrinkingText>
        <Text style={style.text}>{st(isYearly ? 'feed_gain_yearly' : 'feed_gain')}</Text>
      </View>
      <View style={style.counts}>
        <Count Icon={UsersRound} title={st('copy_bot_list_nnt')} value={num(copies)} />
        <Count
          Icon={Coins}
          title={st('copy_bot_list_amount')}
          value={`${num(copiedAmount, { short: true })} ${coinName(bot.coin)}`}
        />
      </View>
    </View>
  );
};

/**
 * `rise` and `fall` must match the tones of `toneBySign`, as the view looks them up by name. They
 * come last in its style list and thus override the colour of `gain`.
 */
const styles = createStyles((t) => ({
  data: { flexDirection: 'row', alignItems: 'flex-end', gap: 12 },
  words: { flex: 1, minWidth: 0 },
  gain: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  small: { ...font.title },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  counts: { gap: 2 },
  count: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 6 },
  text: { ...font.label, color: t.secondary },
  value: {
    ...font.label,
    fontWeight: '600',
    color: t.accentSub,
    fontVariant: ['tabular-nums'],
  },
}));
