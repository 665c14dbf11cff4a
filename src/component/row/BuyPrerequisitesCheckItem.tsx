import CircleCheck from 'lucide-react-native/icons/circle-check';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  /** Status, such as "Done". With an `action`, the text of its link. */
  desc: string;
  /** Opens the page for this step. Undefined if it is completed. */
  action?: () => void;
  /** Replaces the status and its link. */
  actionElement?: ReactNode;
}

/** Something that users must do before they can buy coins by card or order a payment card, such as verifying their identity. */
export const BuyPrerequisitesCheckItem = ({ title, desc, action, actionElement }: Props) => {
  const style = useStyle(styles);
  const { green, link } = useTheme();
  const state = action ? (
    <TouchableOpacity aria-label={`${title}: ${desc}`} onPress={action} style={style.state}>
      <Text style={[style.text, { color: link }]}>{desc}</Text>
      <ForwardArrow size={16} color={link} />
    </TouchableOpacity>
  ) : (
    <View style={style.state}>
      <CircleCheck size={16} color={green} />
      <Text style={style.text}>{desc}</Text>
    </View>
  );
  return (
    <View style={style.row}>
      <Text style={style.title}>{title}</Text>
      {actionElement ?? state}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flexShrink: 1, ...font.body, color: t.accent },
  state: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { ...font.body, color: t.secondary },
}));
