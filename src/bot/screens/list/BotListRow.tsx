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
  const list = useFlashListContext()?.getRef();
  const type = botOrders.get(id)?.orderType ?? '';
  // The list reuses rows for other bots. So this is the id of the bot whose complete card the row shows, instead of a boolean.
  const [completeId, setCompleteId] = useState<string>();
  const isAtTop = (list?.getAbsoluteLastScrollOffset() ?? 0) <= 0;
  if (completeId !== id && (isAtTop || isCompact)) setCompleteId(id);
  const isPassing = completeId !== id;
  useEffect(() => (isPassing ? runWhenStill(() => setCompleteId(id)) : undefined), [isPassing, id]);
  useEffect(() => {
    if (isPassing || isCompact) return undefined;
    // Saves the height when the row is reused or removed, as the list has measured the complete card by then.
    return () => {
      const height = list?.getLayout(index)?.height;
      if (height) heights.set(id, height).set(type, height);
    };
  }, [list, id, index, type, isPassing, isCompact]);
  const height = heights.get(id) ?? heights.get(type) ?? list?.getLayout(index)?.height;
  return (
    <View style={[style.row, containment, isPassing && { height }]}>
      <BotErrorBoundary id={id}>
        {isPassing ? <PassingCard id={id} /> : <BotCard id={id} layout={isCompact ? 'short' : 'list'} />}
      </BotErrorBoundary>
    </View>
  );
};

const styles = createStyles(() => ({
  row: { paddingHorizontal: 16, paddingBottom: 12 },
}));
