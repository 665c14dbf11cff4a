import { useEffect, useRef } from 'react';
import { Dimensions, View } from 'react-native';
import { registerVisibleError } from '@/bot/create/checks/visibleErrors';
import { FormError } from '@/component/form/FormError';
import { measureInApp } from '@/platform/page/measureInApp';

/** Approximate height covered by the bars above and below a form. */
const barHeight = 80;

const VisibleProblem = ({ text }: { text: string }) => {
  const viewRef = useRef<View>(null);
  useEffect(
    () =>
      registerVisibleError(
        text,
        // Checks whether this error is on the screen, between the bars.
        () =>
          new Promise((resolve) => {
            const view = viewRef.current;
            if (!view) {
              resolve(false);
              return;
            }
            measureInApp(view, (_x, y, _width, height) => {
              const bottomLimit = Dimensions.get('window').height - barHeight;
              resolve(y >= barHeight && y + height <= bottomLimit);
            });
          }),
      ),
    [text],
  );
  return (
    <View ref={viewRef} collapsable={false}>
      <FormError text={text} />
    </View>
  );
};

/** Error text of a field. While it is visible, toasts don't repeat it. */
export const FieldProblem = ({ text }: { text?: string }) => (text ? <VisibleProblem text={text} /> : null);
