/*
 * Converts a published bot's order with `toDualBot` and shows the details of its dual investments,
 * below the bot's banner if there is one. The details come from the earn screens and are loaded
 * lazily together with their texts.
 */
import { View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { lazySection } from '@/component/loading/lazyView';
import { LoadingView } from '@/component/loading/LoadingView';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { BannerContainer } from './BannerContainer';
import { CopyBotSectionHeader } from './CopyBotSectionHeader';

const RealTimeDetails = lazySection(
  () => Promise.all([import('@/earn/screens/dual/bot/RealTimeDetails'), loadTexts('earn')]),
  { name: 'RealTimeDetails', fallback: <LoadingView size={24} /> },
).View;

/** Current dual investments of a published bot. Empty if this version of the app doesn't know its strategy. */
export const DualRounds = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  // Without a record nothing is rendered, not even the banner. An ended bot still gets its
  // details, just without the heading.
  const record = toDualBot(bot.order);
  return (
    record && (
      <View style={{ paddingHorizontal: 16 }}>
        {bot.banner && <BannerContainer banner={bot.banner} />}
        {bot.order.isRunning && <CopyBotSectionHeader title={st('published_now')} />}
        <RealTimeDetails bot={record} />
      </View>
    )
  );
};
