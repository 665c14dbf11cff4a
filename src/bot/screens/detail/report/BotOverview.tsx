import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { presentationOf, tagsOf, tipsOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import { isBeyondOpeningLimit } from '@/bot/change/start/openingLimit';
import { leaderShareText } from '@/bot/copy/leaderShareTexts';
import { useLeaderTips } from '@/bot/list/leaderTips';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { gridOf } from '@/bot/read/gridOf';
import { BotCard } from '@/bot/screens/card/BotCard';
import { BotCardHeader } from '@/bot/screens/card/BotCardHeader';
import { DetailRange } from '@/bot/screens/card/BotRange';
import { CardFigures, isFigureVisible, isInRangeChart } from '@/bot/screens/card/CardFigures';
import { CardTips } from '@/bot/screens/card/CardTips';
import { InvestmentTips } from '@/bot/screens/card/InvestmentTips';
import { OrderCardProgressItem } from '@/bot/screens/card/next/OrderCardProgressItem';
import { nextEventOf } from '@/bot/screens/card/next/progress';
import { rangeOf } from '@/bot/screens/card/rangeOf';
import { StepBar } from '@/bot/screens/card/StepBar';
import { useMarketTips } from '@/bot/screens/card/useMarketTips';
import {
  ShowGridFuturesReleaseInfo,
  ShowGridFuturesUnRealizedProfitInfoInfo,
} from '@/bot/screens/change/openers';

/** Open a sheet with the components of a profit. */
const explainProfit = {
  gridProfit: ShowGridFuturesReleaseInfo,
  positionProfit: ShowGridFuturesUnRealizedProfitInfoInfo,
};

interface Props {
  id: string;
  /** Shown after the bot's own figures. */
  additionalFigures: readonly Figure[];
  /** Title of the figure that the page shows above. Undefined if it shows none: then, the overview has a header with the name. */
  titleShownAbove: string | undefined;
  /** Converts amounts of bots that count in another coin. */
  inDollars: boolean;
}

/** Current state of a bot on its page, with live prices: tips, price range, all figures and progress. */
export const BotOverview = memo(({ id, additionalFigures, titleShownAbove, inDollars }: Props) => {
  const style = useStyle(styles);
  // Renders again when the language changes.
  useStr();
  const bot = useBotWithProfit(id);
  const marketTips = useMarketTips(bot);
  const leaderTips = useLeaderTips(id);
  if (bot?.orderType === 'unknown') return <BotCard id={id} />;
  const presentation = bot && presentationOf(bot);
  if (!bot || !presentation) return null;
  const range = rangeOf(bot);
  const isVisible = (figure: Figure) => {
    if (figure.title === titleShownAbove) return false;
    if (range && isInRangeChart(figure)) return false;
    // A tip contains the trigger price.
    if (figure.about === 'trigger') return false;
    return isFigureVisible(figure);
  };
  const profitShareText = leaderShareText(bot);
  const next = nextEventOf(bot);
  return (
    <View style={style.overview}>
      {/* Below the many figures, users would miss the reason why the bot is inactive. */}
      <CardTips bot={bot} tips={[...tipsOf(bot), ...leaderTips, ...marketTips]} isPressable={false} />
      {titleShownAbove === undefined && (
        <BotCardHeader bot={bot} total={totalFigure(bot)} tags={tagsOf(bot)} hasTips isStamped />
      )}
      <DetailRange bot={bot} range={range} />
      <CardFigures
        figures={[...presentation.figures(bot, inDollars).filter(isVisible), ...additionalFigures]}
        explain={(profit) => explainProfit[profit](bot)}
      />
      {profitShareText !== undefined && <Text style={style.note}>{profitShareText}</Text>}
      {/* Progress of starting or stopping. A grid that waits for a better price makes none. */}
      {!isBeyondOpeningLimit(bot, gridOf(bot)?.latestPrice) && <StepBar bot={bot} />}
      {next && <OrderCardProgressItem next={next} isAlone />}
      <InvestmentTips bot={bot} />
    </View>
  );
});

const styles = createStyles((t) => ({
  overview: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
