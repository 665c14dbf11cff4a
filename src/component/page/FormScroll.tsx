import { type Ref, type RefObject, useImperativeHandle, useRef, useState } from 'react';
import { Platform, ScrollView, type ScrollViewProps, TextInput, type View } from 'react-native';
import { FormFields } from '@/component/form/nextField';
import { Constants } from '@/platform/build/constants';

export interface FormScrollProps extends Omit<ScrollViewProps, 'onLayout' | 'onFocus'> {
  ref?: Ref<ScrollView | null>;
}

/** Minimum distance between the focused field and the keyboard. */
const gap = 16;

/**
 * Scroll view for forms. Keeps the focused field above the keyboard, lets Enter focus the next field, and passes on the first
 * tap on a button.
 */
export const FormScroll = ({ ref, ...props }: FormScrollProps) => {
  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const [fields] = useState(() => new Set<RefObject<TextInput | null>>());
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => scroll.current);

  /** Only needed on iOS, as Android scrolls by itself. Called on focus, and when the opening keyboard shrinks the view. */
  const showField = () => {
    const field = Constants.isIos ? TextInput.State.currentlyFocusedInput() : undefined;
    field?.measure((_x, _y, _width, height, _left, top) =>
      scroll.current?.getNativeScrollRef()?.measure((_sx, _sy, _sWidth, visibleHeight, _sLeft, scrollTop) =>
        content.current?.measure((_cx, _cy, _cWidth, _cHeight, _cLeft, contentTop) => {
          const hiddenHeight = top + height + gap - (scrollTop + visibleHeight);
          // `scrollTop - contentTop` is the current scroll offset.
          if (hiddenHeight > 0) scroll.current?.scrollTo({ y: scrollTop - contentTop + hiddenHeight });
        }),
      ),
    );
  };
  return (
    <FormFields value={fields}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        {...props}
        // In browsers, `on-drag` would take the focus from any field that scrolls into view.
        {...(Platform.OS === 'web' && { keyboardDismissMode: 'none' })}
        ref={scroll}
        innerViewRef={content as RefObject<View>}
        onLayout={showField}
        onFocus={showField}
      />
    </FormFields>
  );
};
