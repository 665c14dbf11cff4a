import type { ComponentProps } from 'react';
import { CoinCost } from './CoinCost';
import { useSpotSharePress } from './useSpotSharePress';

/** The same as on the coin's page, with the way to tell others. */
export const SharedCoinCost = (props: ComponentProps<typeof CoinCost>) => (
  <CoinCost {...props} isPlain onShare={useSpotSharePress(props.coin, props.price)} />
);
