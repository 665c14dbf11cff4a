/*
 * Draws a notice whose text runs on into a link. It uses up the content and link props itself and
 * hands the rest to `SingleAlertView`, which adds the title and the buttons and closes the sheet
 * after each of them.
 */
import { Text } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import type { SheetAction } from '../sheet/SheetFoot';
import { SingleAlertView } from './SingleAlertView';

interface Props {
  theme: Theme;
  title: string;
  content: string;
  linkName: string;
  /**
   * Runs on a press of the link, which doesn't call `onDismiss`: the notice stays open unless this
   * handler closes it.
   */
  onLink: () => void;
  actions: SheetAction[];
  onDismiss: () => void;
}

/** A notice that leads on to more about it. */
export const LinkAlertView = ({ content, linkName, onLink, ...alert }: Props) => {
  const style = styles(alert.theme);
  return (
    <SingleAlertView
      {...alert}
      contentNode={
        <Text style={style.text}>
          {`${content} `}
          <Text role="link" style={style.link} onPress={onLink}>
            {linkName}
          </Text>
        </Text>
      }
    />
  );
};

const styles = createStyles((t) => ({
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
  link: { color: t.link, textDecorationLine: 'underline' },
}));
