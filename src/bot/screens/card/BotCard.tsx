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
  /** Of a bot that a list or a page has asked for. */
  id: string;
  layout?: CardLayout;
  /** What only the page around it knows. */
  further?: readonly Figure[];
  /** The picture of where it trades, if the page has more to draw than a list. */
  Range?: ComponentType<{ bot: ExchangeOrder; range?: DrawnRange }>;
  /** The figure with which the page around it begins; it needs no head then. */
  toldAbove?: string;
  inDollars?: boolean;
}

const nothing: readonly Figure[] = [];

const explainProfit = {
  gridProfit: ShowGridFuturesReleaseInfo,
  positionProfit: ShowGridFuturesUnRealizedProfitInfoInfo,
};

const openBot = (bot: ExchangeOrder) => {
  const { name, params } = pageOfBot(bot);
  startTiming();
  navigateTo(name, params);
};

/** What the user wants to remember about it. */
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

/** What the picture of its range shows needs no figure. */
const isDrawn = ({ about }: Figure) => about === 'low' || about === 'high' || about === 'price';

/** Before a bot has begun, what is 0 tells nothing. */
const isNothing = ({ value }: Figure) => /^[^1-9]*0[^1-9]*$/.test(value);

/** A line without rise or fall says no more than the 0 above it. */
const isFlat = (total: Figure | undefined) =>
  total !== undefined && total.value !== unknown && (total.tone ?? 'plain') === 'plain';

/** One bot of any kind, as it stands at the latest prices. */
export const BotCard = memo(
  ({ id, layout = 'list', further = nothing, Range, toldAbove, inDollars }: Props) => {
    const style = useStyle(styles);
    // Its texts are worked out while it is drawn: another language draws it again.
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
    const { figures: most, tips: hasTips, isPressable, hasActions, curve } = layoutOf(layout);
    const isOverview = layout === 'overview';
    const range = Range ? rangeOf(bot) : layout === 'list' ? listedRangeOf(bot) : undefined;
    const waits = layout === 'list' && isWaiting(bot);
    const isShown = (figure: Figure) =>
      figure.title !== toldAbove &&
      !(range && isDrawn(figure)) &&
      !(waits && isNothing(figure)) &&
      // The tip says for which price it waits.
      !(hasTips && figure.about === 'trigger') &&
      hasPlace(figure);
    const tips = [...(face.tips?.(bot) ?? []), ...leaderTips, ...marketTips];
    const owed = most > 0 ? owedText(bot) : undefined;
    const next = hasTips ? nextPurchaseOf(bot) : undefined;
    const matter = (
      <>
        {layout === 'short' && <BotRow bot={bot} face={face} tip={tips[0]} />}
        {layout !== 'short' && toldAbove === undefined && (
          <BotHead {...{ bot, face, hasTips }} isStamped={isOverview} />
        )}
        {Range ? <Range bot={bot} range={range} /> : range && <ListedRange id={id} />}
        {curve && hasCurve(bot) && !isFlat(face.total?.(bot)) && (
          <CardCurve id={id} orderType={bot.orderType} isNamed={range !== undefined} />
        )}
        {most > 0 &&
          (layout === 'list' && face.listFigures ? (
            <ChosenFigures bot={bot} figuresOf={face.listFigures} isShown={isShown} />
          ) : (
            <>
              <CardFigures
                figures={[...face.figures(bot, inDollars).filter(isShown).slice(0, most), ...further]}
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
        {/* Below many figures, nobody would see why they stand still. */}
        {isOverview && notes}
        {isPressable ? (
          <TouchableOpacity onPress={() => openBot(bot)} style={style.matter}>
            {matter}
          </TouchableOpacity>
        ) : (
          <View style={style.matter}>{matter}</View>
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
  matter: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
