import { memo } from 'react';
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
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BotCardHeader } from './BotCardHeader';
import { BotRow } from './BotRow';
import { CardActions } from './CardActions';
import { CardFigures, isFigureVisible, isInRangeChart, maxListFigures } from './CardFigures';
import { CardProfitChart, hasProfitChart } from './CardProfitChart';
import { CardRateChart } from './CardRateChart';
import { CardTips } from './CardTips';
import { InvestmentTips } from './InvestmentTips';
import { ListRangeChart, listRangeOf } from './ListRangeChart';
import { OrderCardProgressItem } from './next/OrderCardProgressItem';
import { nextEventOf } from './next/progress';
import { StepBar } from './StepBar';
import { UnknownBot } from './UnknownBot';
import { useMarketTips } from './useMarketTips';

const openBot = (bot: ExchangeOrder) => {
  const { name, params } = pageOfBot(bot);
  startTiming();
  navigateTo(name, params);
};

/** The user's note about the bot. */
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

/** The only digits are zeros. Before a bot has started, they carry no information. */
const isZero = ({ value }: Figure) => /^[^1-9]*0[^1-9]*$/.test(value);

/** Figures of a full card. Users can select them for some types of bots. */
const ListFigures = ({ bot, hasRangeChart }: { bot: ExchangeOrder; hasRangeChart: boolean }) => {
  const presentation = presentationOf(bot);
  if (!presentation) return null;
  const isWaiting = isAwaitingTrigger(bot);
  const isVisible = (figure: Figure) => {
    if (hasRangeChart && isInRangeChart(figure)) return false;
    if (isWaiting && isZero(figure)) return false;
    // A tip on the card contains the trigger price.
    if (figure.about === 'trigger') return false;
    return isFigureVisible(figure);
  };
  const { listFigures } = presentation;
  if (listFigures) return <SelectedFigures bot={bot} figuresOf={listFigures} isVisible={isVisible} />;
  return (
    <>
      <CardFigures figures={presentation.figures(bot).filter(isVisible).slice(0, maxListFigures)} />
      <Note bot={bot} />
    </>
  );
};

/** Whether the total profit is 0, so that its chart would be a flat line. Profits and losses have a coloured tone. */
const isFlat = (total: Figure | undefined) =>
  total !== undefined && total.value !== unknownText && (total.tone ?? 'plain') === 'plain';

interface Props {
  /** The bot must have been loaded by a list or page. */
  id: string;
  /**
   * "list" is the full card, and "short" a compact row. Both open the bot's page on tap. "choice" is only the header, for an item
   * to select: the list around it handles taps.
   */
  layout?: 'list' | 'short' | 'choice';
}

/** A bot of any kind in a list, with live prices. */
export const BotCard = memo(({ id, layout = 'list' }: Props) => {
  const style = useStyle(styles);
  // Renders again when the language changes.
  useStr();
  const bot = useBotWithProfit(id);
  const marketTips = useMarketTips(bot);
  const leaderTips = useLeaderTips(id);
  if (bot?.orderType === 'unknown')
    return (
      <View style={style.card}>
        <UnknownBot bot={bot} />
      </View>
    );
  if (!bot || !presentationOf(bot)) return null;
  // The most urgent first. Compact rows only show that one.
  const tips = [...tipsOf(bot), ...leaderTips, ...marketTips];
  if (layout === 'short')
    return (
      <TouchableOpacity onPress={() => openBot(bot)}>
        <BotRow bot={bot} tip={tips[0]} />
      </TouchableOpacity>
    );
  const total = totalFigure(bot);
  if (layout === 'choice')
    return (
      <View style={style.card}>
        <BotCardHeader bot={bot} total={total} tags={tagsOf(bot)} />
      </View>
    );
  const hasRangeChart = listRangeOf(bot) !== undefined;
  const profitShareText = leaderShareText(bot);
  const next = nextEventOf(bot);
  return (
    <View style={style.card}>
      <TouchableOpacity onPress={() => openBot(bot)} style={style.content}>
        <BotCardHeader bot={bot} total={total} tags={tagsOf(bot)} hasTips />
        {hasRangeChart && <ListRangeChart id={id} />}
        {hasProfitChart(bot) && !isFlat(total) && (
          <CardProfitChart id={id} orderType={bot.orderType} hasTitle={hasRangeChart} />
        )}
        {bot.exchangeBitfinexCertificateOrder && <CardRateChart bot={bot} />}
        <ListFigures bot={bot} hasRangeChart={hasRangeChart} />
        {profitShareText !== undefined && <Text style={style.note}>{profitShareText}</Text>}
      </TouchableOpacity>
      {/* Progress of starting or stopping. A grid that waits for a better price makes none. */}
      {!isBeyondOpeningLimit(bot, gridOf(bot)?.latestPrice) && <StepBar bot={bot} />}
      {next && <OrderCardProgressItem next={next} />}
      <CardTips bot={bot} tips={tips} isPressable />
      <InvestmentTips bot={bot} />
      <CardActions bot={bot} />
    </View>
  );
});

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
  filling: { flexGrow: 1 },
  content: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
