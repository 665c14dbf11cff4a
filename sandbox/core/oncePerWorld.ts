// Creates the state that simulated services share.

import type { World } from './service';

/** State of a sandbox that its services share. Created on first use. */
export const oncePerWorld = <T>(create: (world: World) => T) => {
  const states = new WeakMap<World, T>();
  return (world: World): T => {
    const state = states.get(world) ?? create(world);
    states.set(world, state);
    return state;
  };
};
