/*
 * Turns a bot's tips into rows of icon and text. The level of a tip picks its colour and icon,
 * while `tipActionOf` decides whether the row becomes a button with an arrow or stays plain. Both
 * variants share their content and outer style, so a change to either shows up in both.
 */
import Info from 'lucide-react-native/icons/info';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Tip } from '@/bot/card/BotPresentation';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { tipActionOf } from '@/bot/screens/change/actions/tipActionOf';
import { botNameOf } from '@/bot/views/botName';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  bot: ExchangeOrder;
  tips: readonly Tip[];
  /** Tapping a tip opens the action that resolves it. */
  isPressable: boolean;
}

/** Tips and warnings about a bot. */
export const CardTips = ({ bot, tips, isPressable }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const colors = { danger: theme.error, warning: theme.colorWarning, hint: theme.secondary };
  // The rows are returned as a bare array, so the space between them is up to the parent's layout.
  if (!tips.length) return null;
  return tips.map((tip) => {
    const { text, level, onOpened } = tip;
    // Undefined on a card that isn't pressable, and also if `tipActionOf` has no action for this
    // tip. Both cases lead to the plain row.
    const resolveTip = isPressable ? tipActionOf(bot, tip) : undefined;
    const color = colors[level];
    const Icon = level === 'hint' ? Info : TriangleAlert;
    const content = (
      <>
        <Icon size={16} color={color} style={style.icon} />
        <Text style={[style.text, { color }]}>{text}</Text>
      </>
    );
    // The text serves as the key in both branches, so the tips of one bot need different texts.
    return resolveTip ? (
      <TouchableOpacity
        key={text}
        aria-label={actionLabel(text, botNameOf(bot), st(catalogueNameOf(bot)))}
        hitSlop={6}
        onPress={() => {
          // `onOpened` runs right after this call returns, without waiting for anything the action
          // has started.
          resolveTip(bot);
          onOpened?.();
        }}
        style={style.tip}
      >
        {content}
        <ForwardArrow size={16} color={color} />
      </TouchableOpacity>
    ) : (
      <View key={text} style={style.tip}>
        {content}
      </View>
    );
  });
};

const styles = createStyles((t) => ({
  tip: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 8,
    paddingHorizontal: 8,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  icon: { flexShrink: 0 },
  text: { flex: 1, ...font.label },
}));
