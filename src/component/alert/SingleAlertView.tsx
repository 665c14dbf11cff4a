import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { useDialogTitleId } from '../overlay/dialogTitle';
import type { SheetAction } from '../sheet/SheetFoot';
import { SheetFrame } from '../sheet/SheetFrame';

interface Props {
  theme: Theme;
  title?: string;
  content?: string;
  contentNode?: ReactNode;
  actions: SheetAction[];
  onDismiss: () => void;
  scrollable?: boolean;
}

/** A notice in a sheet. Each button does its work and closes the sheet; the last one is the way on. */
export const SingleAlertView = (props: Props) => {
  const { theme, title, content, contentNode, actions, onDismiss, scrollable } = props;
  const titleId = useDialogTitleId();
  return (
    <SheetFrame
      title={title}
      // A long text scrolls by itself; a view may hold a list of its own.
      isFixed={!(scrollable ?? !contentNode)}
      actions={actions.map((action) => ({
        ...action,
        onPress: () => {
          action.onPress?.();
          onDismiss();
        },
      }))}
    >
      {content !== undefined && (
        <Text id={title ? undefined : titleId} style={styles(theme).text}>
          {content}
        </Text>
      )}
      {contentNode}
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({ text: { fontSize: 14, lineHeight: 20, color: t.secondary } }));
