import type { LucideIcon } from 'lucide-react-native';
import Coins from 'lucide-react-native/icons/coins';
import UsersRound from 'lucide-react-native/icons/users-round';
import { Text, View } from 'react-native';
import { defer, switchMap } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { coinName, percentText, toneOf } from '@/bot/card/figureTexts';
import { publishedReturns } from '@/bot/published/periods';
import type { ListedBot } from '@/community/feed/feedItem';
import { useLiveFigures } from '@/community/feed/liveFigures';
import { FigureText } from '@/component/text/FigureText';
import { toNumberOrNaN } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** These buy and sell in rounds: what one has brought says less than what a year would. */
const inRounds: ReadonlySet<string | undefined> = new Set(['auto_cycle', 'auto_cycle_bb']);

/** What their orders would bring in a year. Only users can read them. */
const yearlyReturn = ({ id }: ListedBot): Question<number> => ({
  key: ['community', 'cycleReturn', id],
  ask: () =>
    defer(() => import('@/earn/dual/bot/cycleReturn')).pipe(switchMap(({ cycleReturn }) => cycleReturn(id))),
  // Asked once for each bot.
  freshFor: Infinity,
});

/** The figure for which a bot is looked at. */
export const useBotCardViewProfitData = (bot: ListedBot, isShow: boolean) => {
  const isYearly = bot.type === 'dual_auto' && inRounds.has(bot.category);
  const isSignedIn = useIsLogin();
  const isAsked = isYearly && isShow;
  const { data: worked } = useQuery({ ...yearlyReturn(bot), enabled: isAsked && isSignedIn });
  const { data: told } = useQuery({
    ...publishedReturns(bot),
    enabled: isAsked && !isSignedIn,
    freshFor: Infinity,
  });
  const yearly = isSignedIn ? (worked ?? Number.NaN) : toNumberOrNaN(told?.apr);
  const gain = isYearly ? yearly : bot.gain;
  return {
    isYearly,
    value: percentText(gain * 100),
    tone: toneOf(gain),
  };
};

const Count = ({ Icon, title, value }: { Icon: LucideIcon; title: string; value: string }) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const locale = useLocale();
  return (
    <View aria-label={`${title}: ${value}`} style={style.count}>
      {/* The German words are too long for their place. */}
      {locale === 'de' ? <Icon size={14} color={secondary} /> : <Text style={style.text}>{title}</Text>}
      <Text style={style.value}>{value}</Text>
    </View>
  );
};

interface Props {
  bot: ListedBot;
  showType?: 'large' | 'small';
}

/** What a published bot has gained, how many copy it, and with how much. */
export const CopyBotCardBotDataView = ({ bot, showType = 'large' }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const isShow = usePageActive();
  const { copies = bot.copies, copied = bot.copied } = useLiveFigures(bot.id, isShow);
  const { isYearly, value, tone } = useBotCardViewProfitData(bot, isShow);
  return (
    <View style={style.data}>
      <View style={style.words}>
        <FigureText
          style={[style.gain, showType === 'small' && style.small, tone !== 'plain' && style[tone]]}
        >
          {value}
        </FigureText>
        <Text style={style.text}>{st(isYearly ? 'feed_gain_yearly' : 'feed_gain')}</Text>
      </View>
      <View style={style.counts}>
        <Count Icon={UsersRound} title={st('copy_bot_list_nnt')} value={num(copies)} />
        <Count
          Icon={Coins}
          title={st('copy_bot_list_amount')}
          value={`${num(copied, { short: true })} ${coinName(bot.coin)}`}
        />
      </View>
    </View>
  );
};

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
