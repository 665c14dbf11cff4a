import { useEffect, useEffectEvent, useRef } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import type { Card } from '@/card/terms';
import { showOverlay } from '@/component/overlay/overlays';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { placeInWindow } from '@/platform/page/placeInWindow';
import { useVIPAnimatedStatus } from './useVIPAnimatedStatus';
import { VipCardGuideMask } from './VipCardGuideMask';

/** Until the page has come to rest. */
const settling = 600;

/** Plays the guide to the first benefit of a VIP card, once. Gives the place for the tile that it leads to. */
export const useVipGuide = ({ card_type }: Pick<Card, 'card_type'>) => {
  const tile = useRef<View>(null);
  const { height: bottom } = useWindowDimensions();
  const { animated, updateVIPAnimatedState } = useVIPAnimatedStatus();
  const isActive = usePageActive();
  const isStill = useReducedMotion();
  const isWanted = card_type === 'VIP' && animated && isActive && !isStill;
  const play = useEffectEvent(() =>
    placeInWindow(tile.current, (x, y, width, height) => {
      // The animation ends at the tile: without a visible tile there is none.
      if (!width || y + height > bottom) return;
      updateVIPAnimatedState(false);
      showOverlay((close) => <VipCardGuideMask target={{ x, y, width, height }} onEnd={close} />);
    }),
  );
  useEffect(() => {
    if (!isWanted) return undefined;
    const waiting = setTimeout(() => play(), settling);
    return () => clearTimeout(waiting);
  }, [isWanted]);
  return tile;
};
