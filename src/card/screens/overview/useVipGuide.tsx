import { useEffect, useEffectEvent, useRef } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import type { Card } from '@/card/terms';
import { showOverlay } from '@/component/overlay/overlays';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { measureInApp } from '@/platform/page/measureInApp';
import { useVIPAnimatedStatus } from './useVIPAnimatedStatus';
import { VipCardGuideMask } from './VipCardGuideMask';

/** Milliseconds until the layout of the page is stable. */
const layoutDelay = 600;

/**
 * Plays an animation that points to the first benefit of a VIP card, once. Returns the ref for its tile. `isShown`: the tab with
 * this card is visible.
 */
export const useVipGuide = ({ card_type }: Pick<Card, 'card_type'>, isShown: boolean) => {
  const tile = useRef<View>(null);
  const { height: windowHeight } = useWindowDimensions();
  const { animated: isPending, updateVIPAnimatedState } = useVIPAnimatedStatus();
  const isActive = usePageActive();
  const isMotionReduced = useReducedMotion();
  const shouldPlay = card_type === 'VIP' && isPending && isActive && isShown && !isMotionReduced;
  const play = useEffectEvent(() =>
    measureInApp(tile.current, (x, y, width, height) => {
      // The animation ends at the tile, so it needs a visible one.
      if (!width || y + height > windowHeight) return;
      updateVIPAnimatedState(false);
      showOverlay((close) => <VipCardGuideMask target={{ x, y, width, height }} onEnd={close} />);
    }),
  );
  useEffect(() => {
    if (!shouldPlay) return undefined;
    const timer = setTimeout(() => play(), layoutDelay);
    return () => clearTimeout(timer);
  }, [shouldPlay]);
  return tile;
};
