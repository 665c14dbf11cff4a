import { useEffect, useRef } from 'react';
import { Dimensions, View } from 'react-native';
import { addProblem } from '@/bot/create/checks/readProblems';
import { FormError } from '@/component/form/FormError';
import { placeInWindow } from '@/platform/page/placeInWindow';

/** About what the bars above and below a form cover. */
const barHeight = 80;

const ShownProblem = ({ text }: { text: string }) => {
  const place = useRef<View>(null);
  useEffect(
    () =>
      addProblem(
        text,
        () =>
          new Promise((resolve) => {
            if (!place.current) resolve(false);
            placeInWindow(place.current, (_x, y, _width, height) =>
              resolve(y >= barHeight && y + height <= Dimensions.get('window').height - barHeight),
            );
          }),
      ),
    [text],
  );
  return (
    <View ref={place} collapsable={false}>
      <FormError text={text} />
    </View>
  );
};

/** What is wrong with a field of a new bot. While it can be seen, no toast repeats it. */
export const FieldProblem = ({ text }: { text?: string }) => (text ? <ShownProblem text={text} /> : null);
