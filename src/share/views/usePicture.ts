import { useCallback, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { Constants } from '@/platform/build/constants';
import { drawView } from '@/platform/picture/drawView';

interface Drawing {
  /** How the view was when it began. */
  shown: string;
  address: Promise<string>;
}

/**
 * The picture of a view as it stands, which `shown` tells apart. Browsers share only right after a tap, so there it is drawn
 * ahead.
 */
export const usePicture = ({ width, height }: { width: number; height: number }, shown: string) => {
  const view = useRef<View>(null);
  const ahead = useRef<Drawing>(undefined);
  const draw = useCallback(async () => {
    if (!view.current) throw new Error('The poster is gone');
    return drawView(view.current, { width, height });
  }, [width, height]);
  useEffect(() => {
    if (Constants.os !== 'web') return;
    const drawing = { shown, address: draw() };
    ahead.current = drawing;
    // Whoever taps gets another try.
    drawing.address.catch(() => {
      if (ahead.current === drawing) ahead.current = undefined;
    });
  }, [draw, shown]);
  return { view, picture: () => (ahead.current?.shown === shown ? ahead.current.address : draw()) };
};
