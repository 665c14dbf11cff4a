import { Text } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { faceOf } from '@/bot/card/faces';
import { gain } from '@/bot/card/figureTexts';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import { useValuedBot } from '@/bot/live/valuedBots';

interface Props {
  id: string;
  /** Of a hedge: of which part. */
  of?: HedgePart;
}

/** What a bot has gained or lost up to now. It follows the price; nothing else of a sheet is drawn anew for it. */
export const ProfitNow = ({ id, of = 'all' }: Props) => {
  useLocale();
  const style = useStyle(styles);
  const bot = useValuedBot(id);
  if (!bot) return null;
  const side = of === 'all' ? undefined : bot.exchangeGridV4FuturesHedgeGridOrder?.[of];
  // Its card knows in which coin the whole bot counts.
  const whole = of === 'all' ? faceOf(bot)?.total?.(bot) : undefined;
  const gained = side?.latestPrice ? side : undefined;
  const {
    value,
    unit,
    percent,
    tone = 'plain',
  } = whole ?? gain('', gained?.totalProfit, bot.quote, gained?.totalProfitPercent);
  return (
    <Text style={[style.figure, style[tone]]}>
      {[value, unit, percent && `(${percent})`].filter(Boolean).join(' ')}
    </Text>
  );
};

const styles = createStyles((t) => ({
  figure: {
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
  },
  plain: { color: t.accent },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
