import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Observable } from 'rxjs';
import type { Theme } from '@/app/base/theme/theme';
import { type Overlay, showOverlay } from '../overlay/overlays';
import { AlertBaseContainer } from './AlertBaseContainer';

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

let shown: Overlay | undefined;

/** Two ways on. A newer question of this kind takes its place, and then it never answers. */
export const NormalAlert = (options: Options): Observable<'left' | 'right'> =>
  new Observable((subscriber) => {
    const { theme, title, content, leftText, rightText, leftTextColor, rightTextColor, dialogStyle } =
      options;
    shown?.destroy();
    const answer = (side: 'left' | 'right') => () => {
      overlay.destroy();
      subscriber.next(side);
      subscriber.complete();
    };
    const overlay: Overlay = showOverlay(() => (
      <AlertBaseContainer
        theme={theme}
        title={title}
        content={content}
        dialogStyle={dialogStyle}
        onCancel={answer('left')}
        actions={[
          { name: leftText, color: leftTextColor, callBack: answer('left') },
          { name: rightText, color: rightTextColor, callBack: answer('right') },
        ]}
      />
    ));
    shown = overlay;
  });
