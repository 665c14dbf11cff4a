import { useFlashListContext } from '@shopify/flash-list';
import { useEffect, useState } from 'react';
import { Platform, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botOrders } from '@/bot/live/botOrders';
import { BotCard, PassingCard } from '@/bot/screens/card/BotCard';
import { BotErrorBoundary } from '@/bot/screens/card/BotErrorBoundary';
import { runWhenStill } from '@/platform/page/runWhenStill';

/** CSS containment: changes in one card don't trigger a layout of the others. */
const containment = Platform.OS === 'web' && { contain: 'content', paddingBottom: 12 };

/**
 * Last measured height of a complete card, by bot id and by bot type. That of the type is the estimate for bots without their own.
 */
const heights = new Map<string, number>();

const useList = () => useFlashListContext()?.getRef();

/**
 * Whether a row shows the complete card of a bot, and not only its header. By default, this waits until the list stands still.
 * `isImmediate` skips that. Once complete, the card stays so.
 */
const useIsComplete = (id: string, isImmediate: boolean): boolean => {
  // The list reuses rows for other bots. So this is the id of the bot whose complete card the row shows, instead of a boolean.
  const [completeId, setCompleteId] = useState<string>();
  const isComplete = completeId === id;
  // During rendering, so that React renders again before it displays the row.
  if (!isComplete && isImmediate) setCompleteId(id);
  useEffect(() => (isComplete ? undefined : runWhenStill(() => setCompleteId(id))), [isComplete, id]);
  return isComplete;
};

/** Returns the expected height of a bot's complete card. If the row `showsCard`, saves its height for the next time. */
const useCardHeight = (id: string, index: number, showsCard: boolean): number | undefined => {
  const list = useList();
  const type = botOrders.get(id)?.orderType ?? '';
  useEffect(() => {
    if (!showsCard) return undefined;
    // Runs when the row is reused or removed, still with the `id` and `index` of this card. The list has measured it by then.
    return () => {
      const height = list?.getLayout(index)?.height;
      if (height) heights.set(id, height).set(type, height);
    };
  }, [list, id, index, type, showsCard]);
  return heights.get(id) ?? heights.get(type) ?? list?.getLayout(index)?.height;
};

interface Props {
  id: string;
  /** Position in the list. */
  index: number;
  /** Shows a compact row instead of a card. */
  isCompact: boolean;
}

/**
 * A bot in a list. If the row appears while the list scrolls, its card contains only the header until the list stands still, but
 * has the height of the complete card: the rest takes most of the time, and the row may disappear at once.
 */
export const BotListRow = ({ id, index, isCompact }: Props) => {
  const style = useStyle(styles);
  // The list opens at its top. The user waits for these first rows, so they are complete at once. So are compact rows, as they have
  // no version with only a header.
  const isAtTop = (useList()?.getAbsoluteLastScrollOffset() ?? 0) <= 0;
  const isComplete = useIsComplete(id, isAtTop || isCompact);
  const height = useCardHeight(id, index, isComplete && !isCompact);
  return (
    <View style={[style.row, containment, !isComplete && { height }]}>
      <BotErrorBoundary id={id}>
        {isComplete ? <BotCard id={id} layout={isCompact ? 'short' : 'list'} /> : <PassingCard id={id} />}
      </BotErrorBoundary>
    </View>
  );
};

const styles = createStyles(() => ({
  row: { paddingHorizontal: 16, paddingBottom: 12 },
}));
