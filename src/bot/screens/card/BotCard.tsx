import { type ComponentType, memo } from 'react';
import { Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotPresentation, Figure } from '@/bot/card/BotPresentation';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { useFGOrderConfig } from '@/bot/card/cardFields';
import { unknownText } from '@/bot/card/figureTexts';
import { pageOfBot } from '@/bot/card/pageOfBot';
import { presentationOf, tagsOf, tipsOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import { isBeyondOpeningLimit } from '@/bot/change/start/openingLimit';
import { leaderShareText } from '@/bot/copy/leaderShareTexts';
import { useLeaderTips } from '@/bot/list/leaderTips';
import { botOrders } from '@/bot/live/botOrders';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import {
  ShowGridFuturesReleaseInfo,
  ShowGridFuturesUnRealizedProfitInfoInfo,
} from '@/bot/screens/change/openers';
import type { RangeChartData } from '@/bot/screens/components/rangeScale';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BotCardHeader } from './BotCardHeader';
import { BotRow } from './BotRow';
import { CardActions } from './CardActions';
import { CardFigures, isFigureVisible } from './CardFigures';
import { CardProfitChart, hasProfitChart } from './CardProfitChart';
import { CardRateChart } from './CardRateChart';
import { CardTips } from './CardTips';
import { InvestmentTips } from './InvestmentTips';
import { type CardLayout, layoutOf } from './layouts';
import { ListRangeChart, listRangeOf } from './ListRangeChart';
import { OrderCardProgressItem } from './next/OrderCardProgressItem';
import { nextEventOf } from './next/progress';
import { rangeOf } from './rangeOf';
import { StepBar } from './StepBar';
import { UnknownBot } from './UnknownBot';
import { useMarketTips } from './useMarketTips';

interface Props {
  /** The bot must have been loaded by a list or page. */
  id: string;
  /**
   * Where the card is shown. "list" is the full card in lists, "short" a compact row, "choice" an item to select, and "overview" the
   * top of the bot's detail page.
   */
  layout?: CardLayout;
  /** Additional figures from the surrounding page. */
  additionalFigures?: readonly Figure[];
  /** Replaces the chart of the price range. */
  Range?: ComponentType<{ bot: ExchangeOrder; range?: RangeChartData }>;
  /** Title of the figure that the surrounding page already shows. The card omits its header then. */
  titleShownAbove?: string;
  /** Converts amounts of bots that count in another coin. */
  inDollars?: boolean;
}

const noFigures: readonly Figure[] = [];

const explainProfit = {
  gridProfit: ShowGridFuturesReleaseInfo,
  positionProfit: ShowGridFuturesUnRealizedProfitInfoInfo,
};

const openBot = (bot: ExchangeOrder) => {
  const { name, params } = pageOfBot(bot);
  startTiming();
  navigateTo(name, params);
};

/** The user's note about the bot. The detail page, whose card isn't pressable, shows it in a row of its own. */
const Note = ({ bot }: { bot: ExchangeOrder }) => {
  const style = useStyle(styles);
  return (
    bot.note && (
      <Text numberOfLines={2} style={style.note}>
        {bot.note}
      </Text>
    )
  );
};

interface SelectedFiguresProps {
  bot: ExchangeOrder;
  figuresOf: NonNullable<BotPresentation['listFigures']>;
  isVisible: (figure: Figure) => boolean;
}

/** Figures that the user has selected for the cards in lists. */
const SelectedFigures = ({ bot, figuresOf, isVisible }: SelectedFiguresProps) => {
  const { config } = useFGOrderConfig();
  return (
    <>
      <CardFigures figures={figuresOf(bot, config).filter(isVisible)} />
      {config.note && <Note bot={bot} />}
    </>
  );
};

/** These figures are visible in the range chart. */
const isInRangeChart = ({ about }: Figure) => about === 'low' || about === 'high' || about === 'price';

/** The only digits are zeros. Before a bot has started, they carry no information. */
const isZero = ({ value }: Figure) => /^[^1-9]*0[^1-9]*$/.test(value);

/** Whether the total profit is 0, so that its chart would be a flat line. Profits and losses have a coloured tone. */
const isFlat = (total: Figure | undefined) =>
  total !== undefined && total.value !== unknownText && (total.tone ?? 'plain') === 'plain';

/**
 * Card of a bot of any kind, with live prices. From top to bottom: header, charts, figures, progress, tips and buttons. `layout`
 * selects which of them are visible. The progress bar is for bots that are starting or stopping, and is hidden for grids that wait
 * for a better price.
 */
export const BotCard = memo(
  ({ id, layout = 'list', additionalFigures = noFigures, Range, titleShownAbove, inDollars }: Props) => {
    const style = useStyle(styles);
    // Renders again when the language changes.
    useStr();
    const bot = useBotWithProfit(id);
    const marketTips = useMarketTips(bot);
    const leaderTips = useLeaderTips(id);
    const presentation = bot && presentationOf(bot);
    if (bot?.orderType === 'unknown')
      return (
        <View style={style.card}>
          <UnknownBot bot={bot} />
        </View>
      );
    if (!bot || !presentation) return null;
    const {
      figures: maxFigures,
      tips: hasTips,
      isPressable,
      hasActions,
      hasChart: showsChart,
    } = layoutOf(layout);
    const isOverview = layout === 'overview';
    const displayedRange = () => {
      if (Range) return rangeOf(bot);
      // Lists show the range of running bots only.
      return layout === 'list' ? listRangeOf(bot) : undefined;
    };
    const range = displayedRange();
    const isWaitingInList = layout === 'list' && isAwaitingTrigger(bot);
    const isVisible = (figure: Figure) => {
      if (figure.title === titleShownAbove) return false;
      if (range && isInRangeChart(figure)) return false;
      if (isWaitingInList && isZero(figure)) return false;
      // The tip contains the trigger price.
      if (hasTips && figure.about === 'trigger') return false;
      return isFigureVisible(figure);
    };
    // The most urgent first. Compact rows (`short`) show only the first.
    const tips = [...tipsOf(bot), ...leaderTips, ...marketTips];
    const profitShareText = maxFigures > 0 ? leaderShareText(bot) : undefined;
    const next = hasTips ? nextEventOf(bot) : undefined;
    const total = totalFigure(bot);
    const content = (
      <>
        {layout === 'short' && <BotRow bot={bot} tip={tips[0]} />}
        {layout !== 'short' && titleShownAbove === undefined && (
          <BotCardHeader {...{ bot, total, hasTips }} tags={tagsOf(bot)} isStamped={isOverview} />
        )}
        {Range ? <Range bot={bot} range={range} /> : range && <ListRangeChart id={id} />}
        {showsChart && hasProfitChart(bot) && !isFlat(total) && (
          <CardProfitChart id={id} orderType={bot.orderType} hasTitle={range !== undefined} />
        )}
        {showsChart && bot.exchangeBitfinexCertificateOrder && <CardRateChart bot={bot} />}
        {maxFigures > 0 &&
          (layout === 'list' && presentation.listFigures ? (
            <SelectedFigures bot={bot} figuresOf={presentation.listFigures} isVisible={isVisible} />
          ) : (
            <>
              <CardFigures
                figures={[
                  ...presentation.figures(bot, inDollars).filter(isVisible).slice(0, maxFigures),
                  ...additionalFigures,
                ]}
                // In a pressable card, the figures can't be pressed themselves.
                explain={isPressable ? undefined : (profit) => explainProfit[profit](bot)}
              />
              {isPressable && <Note bot={bot} />}
            </>
          ))}
        {profitShareText !== undefined && <Text style={style.note}>{profitShareText}</Text>}
      </>
    );
    const tipList = hasTips && <CardTips bot={bot} tips={tips} isPressable={isPressable} />;
    return (
      <View style={[style.card, (isOverview || layout === 'short') && style.borderless]}>
        {/* The overview has many figures: below them, users would miss the reason why the bot is inactive. */}
        {isOverview && tipList}
        {isPressable ? (
          <TouchableOpacity onPress={() => openBot(bot)} style={style.content}>
            {content}
          </TouchableOpacity>
        ) : (
          <View style={style.content}>{content}</View>
        )}
        {hasTips && !isBeyondOpeningLimit(bot, gridOf(bot)?.latestPrice) && <StepBar bot={bot} />}
        {next && <OrderCardProgressItem next={next} isAlone={isOverview} />}
        {!isOverview && tipList}
        {hasTips && <InvestmentTips bot={bot} />}
        {hasActions && <CardActions bot={bot} />}
      </View>
    );
  },
);

/**
 * Replaces a card that may scroll by. Contains only the header, without the profit, as the rest takes most of the time.
 */
export const PassingCard = ({ id }: { id: string }) => {
  const style = useStyle(styles);
  const bot = botOrders.get(id);
  const isSupported = bot !== undefined && presentationOf(bot) !== undefined;
  return (
    <View style={[style.card, style.filling]}>
      {isSupported && <BotCardHeader bot={bot} tags={tagsOf(bot)} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: {
    padding: 12,
    gap: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  borderless: { padding: 0, borderWidth: 0, backgroundColor: 'transparent' },
  filling: { flexGrow: 1 },
  content: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
