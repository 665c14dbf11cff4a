/*
 * Asks a question with two buttons and emits the side that the user chose. Going away through the
 * container's cancel counts as 'left', so the harmless choice belongs on that side.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { Observable } from 'rxjs';
import type { Theme } from '@/base/theme/theme';
import { AlertBaseContainer } from './AlertBaseContainer';
import { createAsker } from './createAsker';

interface Options {
  theme: Theme;
  title?: string;
  content?: ReactNode;
  leftText: string;
  rightText: string;
  leftTextColor?: string;
  rightTextColor?: string;
  dialogStyle?: StyleProp<ViewStyle>;
}

/**
 * Made once for the module, so that all calls share it, and not anew for each question.
 */
const ask = createAsker();

/** Two ways on. A newer question of this kind takes its place, and then it never answers. */
export const NormalAlert = (options: Options): Observable<'left' | 'right'> => {
  // `frame` keeps the theme, title, content and dialog style, which reach the container unchanged.
  const { leftText, rightText, leftTextColor, rightTextColor, ...frame } = options;
  return ask((answer) => (
    <AlertBaseContainer
      {...frame}
      onCancel={answer('left')}
      actions={[
        { name: leftText, color: leftTextColor, callBack: answer('left') },
        { name: rightText, color: rightTextColor, callBack: answer('right') },
      ]}
    />
  ));
};
