import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { PublishedName } from '@/bot/screens/published/PublishedName';

/** Texts by copy state. "open": the bot itself can be copied, but the earn product that its copy would buy is sold out. */
const reasons = {
  own: 'copy_own',
  ended: 'copy_ended',
  open: 'copy_bot_buy_and_sell_no_products',
} as const;

/** Replaces the form of a bot that can't be copied. `reason` is undefined while loading. */
export const CopyUnavailable = ({ bot, reason }: { bot: PublishedBot; reason?: keyof typeof reasons }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <PublishedName bot={bot} />
      {reason && <Text style={style.text}>{st(reasons[reason])}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { padding: 16, gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
