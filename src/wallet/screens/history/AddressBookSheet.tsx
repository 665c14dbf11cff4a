/*
 * Shows a sheet with two rows, each an icon, a text and an arrow, and hands every press to the
 * parent. The sheet does neither action itself and keeps no state. Only the frame gets `onClose`:
 * a press on a row doesn't call it, so a parent that wants the sheet closed after a choice must do
 * that in the row's callback.
 */
import type { LucideIcon } from 'lucide-react-native';
import BookUser from 'lucide-react-native/icons/book-user';
import Send from 'lucide-react-native/icons/send';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface ItemProps {
  onPress: () => void;
  icon: LucideIcon;
  text: string;
  /**
   * Shown unless this is `false`; both rows below rely on the default.
   */
  showRight?: boolean;
}

/**
 * `icon` is renamed because JSX takes a lowercase tag for a built-in element, not for a variable.
 */
const AddressBookSettingItem = ({ onPress, icon: Icon, text, showRight = true }: ItemProps) => {
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.item}>
      <Icon size={22} color={accent} />
      <Text style={style.text}>{text}</Text>
      {showRight && <ForwardArrow size={20} color={secondarySub} />}
    </TouchableOpacity>
  );
};

interface Props {
  onClose: () => void;
  onWithdraw: () => void;
  onAddAddress: () => void;
}

/** Actions for the address of an earlier withdrawal: withdraw to it again, or add it to the address book. */
export const AddressBookSheet = ({ onClose, onWithdraw, onAddAddress }: Props) => {
  const st = useStr();
  return (
    <SheetFrame title={st('future_operation_more_action')} onClose={onClose}>
      <AddressBookSettingItem icon={Send} text={st('withdraw_with_address')} onPress={onWithdraw} />
      <AddressBookSettingItem icon={BookUser} text={st('add_withdraw_address')} onPress={onAddAddress} />
    </SheetFrame>
  );
};

/**
 * The text takes the free width, which keeps the arrow at the end of the row.
 */
const styles = createStyles((t) => ({
  item: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  text: { flex: 1, ...font.large, color: t.accent },
}));
