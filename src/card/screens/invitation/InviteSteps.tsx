/*
 * Lists the steps of an invitation as icons joined by a vertical line, followed by a sentence with
 * the rules, part of which is highlighted. The steps come from a constant table in display order.
 * The sentence and its highlighted condition are separate messages: the first is split where the
 * condition belongs, and the second is rendered between the halves. That way each translation
 * decides on the position of the condition.
 */
import type { LucideIcon } from 'lucide-react-native';
import PackageCheck from 'lucide-react-native/icons/package-check';
import Send from 'lucide-react-native/icons/send';
import UserRoundPlus from 'lucide-react-native/icons/user-round-plus';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * The message id is also the React key, so it must not occur twice. A new row needs no other
 * change, since the line is drawn below each icon except the last.
 */
const steps: [icon: LucideIcon, text: PlainMessageId][] = [
  [Send, 'card_invite_share'],
  [UserRoundPlus, 'card_invite_order'],
  [PackageCheck, 'card_invite_arrive'],
];

/** An invisible character that marks where the highlighted part of the text goes. */
const placeholder = '\u2063';

/** Steps of an invitation, and which friends count. */
export const InviteSteps = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { primarySub } = useTheme();
  // A sentence like "Only X count", with X for the condition, gives "Only " and " count". If a
  // translation leaves the condition out, `textAfter` is undefined and the highlighted text
  // follows at the end.
  const [textBefore, textAfter] = st('card_invite_rules', { condition: placeholder }).split(placeholder);
  return (
    <View style={style.steps}>
      {steps.map(([Icon, text], index) => (
        <View key={text} style={style.step}>
          <View style={style.side}>
            <View style={style.iconCircle}>
              <Icon size={20} strokeWidth={1.75} color={primarySub} />
            </View>
            {index < steps.length - 1 && <View style={style.line} />}
          </View>
          <Text style={style.text}>{st(text)}</Text>
        </View>
      ))}
      <Text style={style.rules}>
        {textBefore}
        <Text style={style.highlight}>{st('card_invite_rules_condition')}</Text>
        {textAfter}
      </Text>
    </View>
  );
};

/**
 * `side` is stretched to the height of its row, so `line` fills the space between the icon and the
 * next step, however many lines the text takes.
 */
const styles = createStyles((t) => ({
  steps: { marginTop: 20, marginBottom: 12 },
  step: { flexDirection: 'row', gap: 12 },
  side: { alignItems: 'center' },
  iconCircle: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.primaryL1,
  },
  line: { flex: 1, width: 1, marginVertical: 4, backgroundColor: t.frame },
  rules: { ...font.label, marginBottom: 20, color: t.secondary },
  highlight: { color: t.primarySub },
  // The first line is beside the middle of the icon.
  text: { flex: 1, paddingTop: 10, paddingBottom: 20, ...font.body, fontWeight: '600', color: t.accent },
}));
