import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { PublishedName } from '@/bot/screens/published/PublishedName';

/** Explains why a bot can't be copied, by the result of `useCopyState`. */
const explanations = {
  own: 'copy_own',
  ended: 'copy_ended',
  // The bot itself could be copied, but the copy would buy an earn product that is sold out.
  open: 'copy_bot_buy_and_sell_no_products',
} as const;

interface Props {
  bot: PublishedBot;
  /** Undefined while loading. */
  copyState?: keyof typeof explanations;
}

/** Replaces the form to copy another user's bot if that isn't possible. */
export const CopyUnavailable = ({ bot, copyState }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <PublishedName bot={bot} />
      {copyState && <Text style={style.text}>{st(explanations[copyState])}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { padding: 16, gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
