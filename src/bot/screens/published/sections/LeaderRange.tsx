/*
 * Shows the price range of a bot's order under a heading. `rangeOf` decides whether there is a
 * range: without one, the heading is left out too, so no empty section remains.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { BotRange } from '@/bot/screens/card/BotRange';
import { rangeOf } from '@/bot/screens/card/rangeOf';
import { CopyBotSectionHeader } from './CopyBotSectionHeader';

interface Props {
  bot: PublishedBot;
  style?: StyleProp<ViewStyle>;
}

/** Price range of a published grid, unless its leader hides it. */
export const LeaderRange = ({ bot: { order }, style }: Props) => {
  const st = useStr();
  // Passed on to `BotRange`, so that it knows whether the page is active.
  const isVisible = usePageActive();
  const range = rangeOf(order);
  return (
    range && (
      <View style={[{ gap: 12 }, style]}>
        <CopyBotSectionHeader title={st('public_bot_range')} />
        <BotRange bot={order} {...{ range, isVisible }} />
      </View>
    )
  );
};
