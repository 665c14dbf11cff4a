/*
 * Shows a row that looks like an input field but acts as a link: pressing it leads to the editor,
 * after the check that the user is signed in.
 */
import PenLine from 'lucide-react-native/icons/pen-line';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Opens the editor for a new post. */
export const WriteRow = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The icon takes its colour as a prop, so it is read from the theme here; the text gets the same
  // one from the stylesheet.
  const { secondary } = useTheme();
  // `withSignInCheck` receives the navigation as a callback and returns the handler for the press.
  // Nothing navigates during rendering.
  return (
    <TouchableOpacity
      role="link"
      onPress={withSignInCheck(() => navigate('ContentPostPage'))}
      style={style.row}
    >
      <PenLine size={16} color={secondary} />
      <Text style={style.text}>{st('posts_write')}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    marginHorizontal: 16,
    marginVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  text: { flexShrink: 1, ...font.body, color: t.secondary },
}));
