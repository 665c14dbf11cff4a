import type { World } from '../core/service';

/** What several services of one sandbox share: made with the first use, and gone with the sandbox. */
export const oncePerWorld = <T>(create: (world: World) => T) => {
  const made = new WeakMap<World, T>();
  return (world: World): T => {
    const known = made.get(world) ?? create(world);
    made.set(world, known);
    return known;
  };
};
