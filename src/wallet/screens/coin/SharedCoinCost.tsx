import type { ComponentProps } from 'react';
import { CoinCost } from './CoinCost';
import { useSpotSharePress } from './useSpotSharePress';

/** The user's average cost and profit of a coin with a share button, but without the tip that explains the average cost. */
export const SharedCoinCost = (props: ComponentProps<typeof CoinCost>) => (
  <CoinCost {...props} isPlain onShare={useSpotSharePress(props.coin, props.price)} />
);
