import type { ReactNode } from 'react';
import { ScrollView, Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ButtonRow } from '@/component/button/ButtonRow';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';

interface AlertAction {
  name: string;
  color?: string;
  callBack: () => void;
}

interface Props {
  title?: string;
  content?: ReactNode;
  /** Called on a tap outside or the back button, and must close the alert. Without it, only the buttons close it. */
  onCancel?: () => void;
  /** Buttons from left to right. The last one is the primary button. */
  actions: AlertAction[];
  /** Shown between the content and the buttons. */
  children?: ReactNode;
}

const Body = ({ title, content, children }: Pick<Props, 'title' | 'content' | 'children'>) => {
  const style = useStyle(styles);
  const titleId = useDialogTitleId();
  // Screen readers name the dialog by its title, or else by its text.
  const hasTitle = title !== undefined && title !== '';
  return (
    <ScrollView style={style.body} contentContainerStyle={style.texts} keyboardShouldPersistTaps="handled">
      {hasTitle && (
        <Text id={titleId} role="heading" style={style.title}>
          {title}
        </Text>
      )}
      {typeof content === 'string' ? (
        <Text id={hasTitle ? undefined : titleId} style={style.text}>
          {content}
        </Text>
      ) : (
        content
      )}
      {children}
    </ScrollView>
  );
};

/** Content of an alert. Its buttons don't close it, so each callback must. */
export const AlertBaseContainer = ({ onCancel, actions, ...body }: Props) => {
  const style = useStyle(styles);
  return (
    <CenterDialog theme={useTheme()} onCancel={onCancel} style={style.dialog}>
      <Body {...body} />
      <ButtonRow
        actions={actions.map(({ name, color, callBack }) => ({
          text: name,
          onPress: callBack,
          textStyle: color ? { color } : undefined,
        }))}
      />
    </CenterDialog>
  );
};

const styles = createStyles((t) => ({
  dialog: { padding: 20, gap: 20 },
  body: { flexGrow: 0, flexShrink: 1 },
  texts: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent, textAlign: 'center' },
  text: { ...font.body, color: t.secondary },
}));
