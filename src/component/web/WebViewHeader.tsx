/*
 * Draws a row with a close button at one end and a reload button at the other. It does nothing
 * itself: `WebViewPage` shows it only when it was given an `onClose`, and passes a reload that
 * goes to its frame.
 */
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import X from 'lucide-react-native/icons/x';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  onClose: () => void;
  onReload: () => void;
}

/** A bar to close or reload an external page. */
export const WebViewHeader = ({ onClose, onReload }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View style={style.bar}>
      <TouchableOpacity aria-label={st('common_close')} onPress={onClose} style={style.button}>
        <X size={24} color={accent} />
      </TouchableOpacity>
      <TouchableOpacity aria-label={st('web_page_reload')} onPress={onReload} style={style.button}>
        <RotateCw size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * Both buttons measure 48 by 48 although their icons are 24 and 20, so the touch areas match and
 * the icons are centred alike.
 */
const styles = createStyles((t) => ({
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    borderBottomWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.bg,
  },
  button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
