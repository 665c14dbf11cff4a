import type { ComponentProps } from 'react';
import { CoinCost } from './CoinCost';
import { useSpotSharePress } from './useSpotSharePress';

/** `CoinCost` with a share button, and without its explanation. */
export const SharedCoinCost = (props: ComponentProps<typeof CoinCost>) => (
  <CoinCost {...props} isPlain onShare={useSpotSharePress(props.coin, props.price)} />
);
