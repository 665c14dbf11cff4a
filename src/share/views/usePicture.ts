import { useCallback, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { Constants } from '@/platform/build/constants';
import { renderView } from '@/platform/picture/renderView';

interface Drawing {
  /** Identifies the content when the drawing started. */
  contentKey: string;
  picturePath: Promise<string>;
}

/**
 * Draws a view as a picture: attach `view` to it, and call `picture` for the path of the file. `contentKey` identifies the
 * current content. Browsers allow sharing only right after a tap, so there the picture is drawn in advance.
 */
export const usePicture = ({ width, height }: { width: number; height: number }, contentKey: string) => {
  const view = useRef<View>(null);
  const preparedDrawing = useRef<Drawing>(undefined);
  const draw = useCallback(async () => {
    if (!view.current) throw new Error('The poster is gone');
    return renderView(view.current, { width, height });
  }, [width, height]);
  useEffect(() => {
    if (Constants.os !== 'web') return;
    const drawing = { contentKey, picturePath: draw() };
    preparedDrawing.current = drawing;
    // After an error, the next tap draws again.
    drawing.picturePath.catch(() => {
      if (preparedDrawing.current === drawing) preparedDrawing.current = undefined;
    });
  }, [draw, contentKey]);
  return {
    view,
    picture: () =>
      preparedDrawing.current?.contentKey === contentKey ? preparedDrawing.current.picturePath : draw(),
  };
};
