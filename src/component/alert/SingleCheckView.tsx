/*
 * Draws a notice with a checkbox under its text. Both go to `SingleAlertView` as one
 * `contentNode`, which makes the frame fixed rather than scrolling, while the title and the
 * buttons are passed on as they are.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { CheckBox } from '../choice/CheckBox';
import type { SheetAction } from '../sheet/SheetFoot';
import { SingleAlertView } from './SingleAlertView';

interface Props {
  theme: Theme;
  title: string;
  content: string;
  checkTitle: string;
  actions: SheetAction[];
  onDismiss: () => void;
}

/** A notice with something to tick. */
export const SingleCheckView = ({ content, checkTitle, ...alert }: Props) => {
  // Starts unticked whenever the view is mounted, and is lost when it goes.
  const [isChecked, setChecked] = useState(false);
  const style = styles(alert.theme);
  return (
    <SingleAlertView
      {...alert}
      contentNode={
        <View style={style.content}>
          <Text style={style.text}>{content}</Text>
          <CheckBox checked={isChecked} label={checkTitle} onPress={setChecked} />
        </View>
      }
    />
  );
};

/**
 * Repeats the text style of `SingleAlertView`, which applies its own to `content` only and not to
 * a node.
 */
const styles = createStyles((t) => ({
  content: { gap: 16 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
