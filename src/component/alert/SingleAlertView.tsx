import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { Constants } from '@/platform/constants';
import { VButton, VButtonType } from '../button/VButton';
import { useDialogTitleId } from '../overlay/dialogTitle';
import { SheetScrollView } from '../sheet/SheetScrollView';
import { SheetTitle } from '../sheet/SheetTitle';

export interface SheetAction {
  text: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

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
export const SingleAlertView = ({
  theme,
  title,
  content,
  contentNode,
  actions,
  onDismiss,
  scrollable,
}: Props) => {
  const style = styles(theme);
  const titleId = useDialogTitleId();
  const hasTitle = title !== undefined && title !== '';
  // A long text scrolls by itself; a view may hold a list of its own.
  const Body = (scrollable ?? !contentNode) ? SheetScrollView : View;
  return (
    <View style={style.sheet}>
      {hasTitle && <SheetTitle title={title} textColor={theme.accent} />}
      <Body style={style.body}>
        {content !== undefined && (
          <Text id={hasTitle ? undefined : titleId} style={style.text}>
            {content}
          </Text>
        )}
        {contentNode}
      </Body>
      <View style={style.actions}>
        {actions.map(({ text, onPress, style: buttonStyle, textStyle }, index) => (
          <VButton
            key={text}
            type={index === actions.length - 1 ? VButtonType.primary : VButtonType.default}
            text={text}
            style={[style.action, buttonStyle]}
            textStyle={textStyle}
            onPress={() => {
              onPress?.();
              onDismiss();
            }}
          />
        ))}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  sheet: { flex: 1, backgroundColor: t.card, paddingBottom: Constants.bottomOffset },
  body: { flex: 1, paddingHorizontal: 16 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
  actions: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 12 },
  action: { flex: 1 },
}));
