/*
 * Draws a labelled value beside an icon button, and leaves copying to its parent. The press goes
 * out through `onCopy`, and the new icon comes back through `isCopied`, so the row keeps no state
 * of its own.
 */
import Check from 'lucide-react-native/icons/check';
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  label: string;
  value: string;
  /** Accessible name of the button. */
  copyName: string;
  /**
   * The check mark stays for as long as the parent passes true, since no timer here resets it.
   */
  isCopied: boolean;
  onCopy: () => void;
}

/** A value with a copy button. */
export const CopyRow = ({ label, value, copyName, isCopied, onCopy }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  // Capitalized because JSX treats lower-case names as built-in elements.
  const Icon = isCopied ? Check : Copy;
  return (
    <View style={style.row}>
      <View style={style.texts}>
        <Text style={style.label}>{label}</Text>
        <Text selectable style={style.value}>
          {value}
        </Text>
      </View>
      <TouchableOpacity aria-label={copyName} onPress={onCopy} style={style.button}>
        <Icon size={20} color={theme.accent} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * The texts take the width that the fixed button leaves, and `break-all` lets a long key without
 * spaces wrap inside it.
 */
const styles = createStyles((t) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingStart: 12,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  texts: { flex: 1, gap: 2 },
  label: { ...font.label, color: t.secondary },
  value: { ...font.body, fontWeight: '600', color: t.accent, wordBreak: 'break-all' },
  button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
