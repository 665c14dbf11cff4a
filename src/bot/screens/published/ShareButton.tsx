/*
 * Draws an icon button that hands the given bot to `sharePublishedBot` when pressed, and keeps no
 * state of its own.
 */
import Share2 from 'lucide-react-native/icons/share-2';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { Named } from '@/bot/published/record';
import { sharePublishedBot } from '@/bot/share/shareMessage';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Passes a published bot on to others, from the end of a page's header. */
export const ShareButton = ({ bot }: { bot: Named }) => {
  const st = useStr();
  const { accent } = useTheme();
  // The icon has no text, so screen readers depend on `aria-label`. The touch area is 48 by 48,
  // although the icon measures only 20.
  return (
    <TouchableOpacity
      role="button"
      aria-label={st('bot_share')}
      onPress={() => sharePublishedBot(bot)}
      style={{ width: 48, height: 48, alignItems: 'center', justifyContent: 'center' }}
    >
      <Share2 size={20} color={accent} />
    </TouchableOpacity>
  );
};
