import { memo, type ReactNode, use } from 'react';
import { type ScrollViewProps, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { Constants } from '@/platform/build/constants';
import { SheetClosingContext } from './sheetContext';
import { SheetFooter } from './SheetFooter';
import { SheetScrollView } from './SheetScrollView';
import { SheetTitle } from './SheetTitle';
import { useCloseAction } from './useCloseAction';
import { usePreventSheetDrag } from './usePreventSheetDrag';
import { useSheetBack } from './useSheetBack';

interface Props extends Pick<
  ScrollViewProps,
  'scrollEnabled' | 'keyboardShouldPersistTaps' | 'contentContainerStyle'
> {
  /** A text, or a custom header. Only the header of a text has a close button. */
  title?: ReactNode;
  /** Replaces the default action of the close button. */
  onClose?: () => void;
  /** Returns to the previous step. Called by a button in the footer, and by the back button instead of closing the sheet. */
  onBack?: () => void;
  /** A text, or any view. */
  children?: ReactNode;
  /** The content scrolls by itself, so the frame adds no scroll view, and dragging the content doesn't move the sheet. */
  isFixed?: boolean;
  actions?: readonly ButtonAction[];
  style?: StyleProp<ViewStyle>;
}

const Frame = (props: Props & { isClosing: boolean }) => {
  const { title, onClose, onBack, children, isFixed = false, contentContainerStyle } = props;
  const { actions: customActions = [] } = props;
  const st = useStr();
  const style = useStyle(styles);
  const titleId = useDialogTitleId();
  usePreventSheetDrag(isFixed);
  // Undefined if a button in the footer closes the sheet.
  const closeAction = useCloseAction(onClose, customActions);
  // The user can't go back while a request is running: the back button then does nothing.
  const isBusy = customActions.some(({ loading }) => loading);
  useSheetBack(onBack && isBusy ? () => {} : onBack);
  const actions = onBack
    ? [{ text: st('common_back'), disabled: isBusy, onPress: onBack }, ...customActions]
    : customActions;
  const hasTitle = title !== undefined && title !== '';
  const content =
    typeof children === 'string' ? (
      // Without a title, the text names the sheet for screen readers.
      <Text id={hasTitle ? undefined : titleId} style={style.text}>
        {children}
      </Text>
    ) : (
      children
    );
  const textHeader = hasTitle && <SheetTitle title={title} onClose={closeAction} />;
  return (
    <View style={[style.frame, props.style]}>
      {typeof title === 'string' ? textHeader : title}
      {isFixed ? (
        <View style={[style.fixed, contentContainerStyle]}>{content}</View>
      ) : (
        <SheetScrollView
          style={!contentContainerStyle && style.scroll}
          scrollEnabled={props.scrollEnabled ?? true}
          // Buttons react to the first tap while the keyboard is open.
          keyboardShouldPersistTaps={props.keyboardShouldPersistTaps ?? 'handled'}
          contentContainerStyle={contentContainerStyle ?? style.content}
        >
          {content}
        </SheetScrollView>
      )}
      {actions.length > 0 ? <SheetFooter actions={actions} /> : <View style={style.end} />}
    </View>
  );
};

/**
 * Isn't rendered again while the sheet closes. The change that the user has confirmed would otherwise also update the figures in the
 * closing sheet.
 */
const SettledFrame = memo(Frame, (_, { isClosing }) => isClosing);

/** Layout of all sheets: header, content and buttons. */
export const SheetFrame = (props: Props) => <SettledFrame {...props} isClosing={use(SheetClosingContext)} />;

const styles = createStyles((t) => ({
  frame: { flex: 1, backgroundColor: t.card },
  // Floating labels extend above their fields.
  scroll: { marginTop: -8 },
  content: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  fixed: { flex: 1, paddingHorizontal: 16 },
  text: { ...font.body, color: t.secondary },
  end: { height: Constants.bottomOffset },
}));
