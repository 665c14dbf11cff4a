import type { ReactNode } from 'react';
import { type ScrollViewProps, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { Constants } from '@/platform/build/constants';
import { type SheetAction, SheetFooter } from './SheetFooter';
import { SheetScrollView } from './SheetScrollView';
import { SheetTitle } from './SheetTitle';
import { useCloseAction } from './useCloseAction';
import { useOwnScroll } from './useOwnScroll';
import { useSheetBack } from './useSheetBack';

interface Props extends Pick<
  ScrollViewProps,
  'scrollEnabled' | 'keyboardShouldPersistTaps' | 'contentContainerStyle'
> {
  /** A text, or a head of its own. */
  title?: ReactNode;
  /** What the cross beside the title does, where that isn't just closing the sheet. */
  onClose?: () => void;
  /** Leads from a later step to the one before: by a button here, and by the back button, which closes the sheet otherwise. */
  onBack?: () => void;
  /** A text, or any view. */
  children: ReactNode;
  /** The content has a list of its own, which scrolls. */
  isFixed?: boolean;
  actions?: readonly SheetAction[];
  style?: StyleProp<ViewStyle>;
}

/** What all sheets look like: what it is about, the matter itself, and the ways on at the foot. */
export const SheetFrame = (props: Props) => {
  const { title, onClose, onBack, children, isFixed = false, contentContainerStyle } = props;
  const { actions: given = [] } = props;
  const st = useStr();
  const style = useStyle(styles);
  const titleId = useDialogTitleId();
  useOwnScroll(isFixed);
  const leave = useCloseAction(onClose, given);
  // What is on its way can't be changed any more.
  const isBusy = given.some(({ loading }) => loading);
  useSheetBack(onBack && (isBusy ? () => {} : onBack));
  const actions = onBack ? [{ text: st('common_back'), disabled: isBusy, onPress: onBack }, ...given] : given;
  const hasTitle = title !== undefined && title !== '';
  const content =
    typeof children === 'string' ? (
      <Text id={hasTitle ? undefined : titleId} style={style.text}>
        {children}
      </Text>
    ) : (
      children
    );
  return (
    <View style={[style.frame, props.style]}>
      {typeof title === 'string' ? hasTitle && <SheetTitle title={title} onClose={leave} /> : title}
      {isFixed ? (
        <View style={[style.fixed, contentContainerStyle]}>{content}</View>
      ) : (
        <SheetScrollView
          style={!contentContainerStyle && style.scroll}
          scrollEnabled={props.scrollEnabled ?? true}
          // A button works at the first tap, also while the keyboard is open.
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

const styles = createStyles((t) => ({
  frame: { flex: 1, backgroundColor: t.card },
  // The label of a field stands out above it.
  scroll: { marginTop: -8 },
  content: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  fixed: { flex: 1, paddingHorizontal: 16 },
  text: { ...font.body, color: t.secondary },
  end: { height: Constants.bottomOffset },
}));
