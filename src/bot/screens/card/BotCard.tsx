import { type ComponentType, memo } from 'react';
import { Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFace, Figure } from '@/bot/card/BotFace';
import { useFGOrderConfig } from '@/bot/card/cardFields';
import { faceOf } from '@/bot/card/faces';
import { unknown } from '@/bot/card/figureTexts';
import { isWaiting } from '@/bot/card/life';
import { pageOfBot } from '@/bot/card/pageOfBot';
import { owedText } from '@/bot/copy/owedToLeader';
import { useLeaderTips } from '@/bot/list/leaderNotices';
import { useValuedBot } from '@/bot/live/valuedBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  ShowGridFuturesReleaseInfo,
  ShowGridFuturesUnRealizedProfitInfoInfo,
} from '@/bot/screens/change/openers';
import type { DrawnRange } from '@/bot/screens/components/rangeScale';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BotHead } from './BotHead';
import { BotRow } from './BotRow';
import { CardActions } from './CardActions';
import { CardCurve, hasCurve } from './CardCurve';
import { CardFigures, hasPlace } from './CardFigures';
import { CardTips } from './CardTips';
import { InvestmentTips } from './InvestmentTips';
import { type CardLayout, layoutOf } from './layouts';
import { ListedRange, listedRangeOf } from './ListedRange';
import { OrderCardProgressItem } from './next/OrderCardProgressItem';
import { nextPurchaseOf } from './next/progress';
import { rangeOf } from './rangeOf';
import { UnknownBot } from './UnknownBot';
import { useMarketTips } from './useMarketTips';

interface Props {
  /** The bot must have been loaded by a list or page. */
  id: string;
  layout?: CardLayout;
  /** Additional figures from the surrounding page. */
  further?: readonly Figure[];
  /** Replaces the chart of the price range. */
  Range?: ComponentType<{ bot: ExchangeOrder; range?: DrawnRange }>;
  /** Title of the figure that the surrounding page already shows. The card omits its header then. */
  toldAbove?: string;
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

interface ChosenProps {
  bot: ExchangeOrder;
  figuresOf: NonNullable<BotFace['listFigures']>;
  isShown: (figure: Figure) => boolean;
}

const ChosenFigures = ({ bot, figuresOf, isShown }: ChosenProps) => {
  const { config } = useFGOrderConfig();
  return (
    <>
      <CardFigures figures={figuresOf(bot, config).filter(isShown)} />
      {config.note && <Note bot={bot} />}
    </>
  );
};

/** These figures are visible in the range chart. */
const isInRangeChart = ({ about }: Figure) => about === 'low' || about === 'high' || about === 'price';

/** Before a bot has started, zeros carry no information. */
const isZero = ({ value }: Figure) => /^[^1-9]*0[^1-9]*$/.test(value);

/** A flat line adds nothing to the total of 0. */
const isFlat = (total: Figure | undefined) =>
  total !== undefined && total.value !== unknown && (total.tone ?? 'plain') === 'plain';

/** Card of a bot of any kind, with live prices. */
export const BotCard = memo(
  ({ id, layout = 'list', further = noFigures, Range, toldAbove, inDollars }: Props) => {
    const style = useStyle(styles);
    // Renders again when the language changes.
    useStr();
    const bot = useValuedBot(id);
    const marketTips = useMarketTips(bot);
    const leaderTips = useLeaderTips(id);
    const face = bot && faceOf(bot);
    if (bot?.orderType === 'unknown')
      return (
        <View style={style.card}>
          <UnknownBot bot={bot} />
        </View>
      );
    if (!bot || !face) return null;
    const { figures: maxFigures, tips: hasTips, isPressable, hasActions, curve } = layoutOf(layout);
    const isOverview = layout === 'overview';
    const range = Range ? rangeOf(bot) : layout === 'list' ? listedRangeOf(bot) : undefined;
    const isWaitingInList = layout === 'list' && isWaiting(bot);
    const isShown = (figure: Figure) =>
      figure.title !== toldAbove &&
      !(range && isInRangeChart(figure)) &&
      !(isWaitingInList && isZero(figure)) &&
      // The tip contains the trigger price.
      !(hasTips && figure.about === 'trigger') &&
      hasPlace(figure);
    const tips = [...(face.tips?.(bot) ?? []), ...leaderTips, ...marketTips];
    const owed = maxFigures > 0 ? owedText(bot) : undefined;
    const next = hasTips ? nextPurchaseOf(bot) : undefined;
    const content = (
      <>
        {layout === 'short' && <BotRow bot={bot} face={face} tip={tips[0]} />}
        {layout !== 'short' && toldAbove === undefined && (
          <BotHead {...{ bot, face, hasTips }} isStamped={isOverview} />
        )}
        {Range ? <Range bot={bot} range={range} /> : range && <ListedRange id={id} />}
        {curve && hasCurve(bot) && !isFlat(face.total?.(bot)) && (
          <CardCurve id={id} orderType={bot.orderType} hasTitle={range !== undefined} />
        )}
        {maxFigures > 0 &&
          (layout === 'list' && face.listFigures ? (
            <ChosenFigures bot={bot} figuresOf={face.listFigures} isShown={isShown} />
          ) : (
            <>
              <CardFigures
                figures={[...face.figures(bot, inDollars).filter(isShown).slice(0, maxFigures), ...further]}
                explain={isPressable ? undefined : (profit) => explainProfit[profit](bot)}
              />
              {isPressable && <Note bot={bot} />}
            </>
          ))}
        {owed !== undefined && <Text style={style.note}>{owed}</Text>}
      </>
    );
    const notes = hasTips && <CardTips bot={bot} tips={tips} isPressable={isPressable} />;
    return (
      <View style={[style.card, (isOverview || layout === 'short') && style.open]}>
        {/* The overview has many figures: below them, users would miss the reason why the bot is inactive. */}
        {isOverview && notes}
        {isPressable ? (
          <TouchableOpacity onPress={() => openBot(bot)} style={style.content}>
            {content}
          </TouchableOpacity>
        ) : (
          <View style={style.content}>{content}</View>
        )}
        {next && <OrderCardProgressItem next={next} isAlone={isOverview} />}
        {!isOverview && notes}
        {hasTips && <InvestmentTips bot={bot} />}
        {hasActions && <CardActions bot={bot} />}
      </View>
    );
  },
);

const styles = createStyles((t) => ({
  card: {
    padding: 12,
    gap: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  open: { padding: 0, borderWidth: 0, backgroundColor: 'transparent' },
  content: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
