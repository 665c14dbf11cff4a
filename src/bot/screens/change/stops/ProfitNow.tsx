import { Text } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { profitFigure } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { profitSinceReinvesting } from '@/bot/profit/settledProfit';

interface Props {
  id: string;
  /** Part of a hedge: one of its two grids, or the whole bot. */
  part?: HedgePart;
}

/** Live profit of a bot. Separate, so that the rest of the sheet does not render with each price. */
export const ProfitNow = ({ id, part = 'all' }: Props) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const style = useStyle(styles);
  const bot = useBotWithProfit(id);
  if (!bot) return null;
  const { exchangeGridV4FuturesOrder: futuresGrid, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const side = part === 'all' ? undefined : hedge?.[part];
  // The server compares stops of futures grids with the profit since the last reinvestment, so that is shown instead of the total.
  const grid = side ?? futuresGrid;
  const botTotal = grid ? undefined : totalFigure(bot);
  // Without a price, the profit of a grid is unknown.
  const profit = grid?.latestPrice ? profitSinceReinvesting(grid) : undefined;
  // The figure has an empty title, as only its value is shown.
  const {
    value,
    unit,
    percent,
    tone = 'plain',
  } = botTotal ?? profitFigure('', profit?.totalProfit, bot.quote, profit?.totalProfitPercent);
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
