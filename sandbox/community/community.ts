import { oncePerWorld } from '../user/oncePerWorld';
import { writePast } from './past/writePast';
import type { Community, Place } from './records';

const known = oncePerWorld((): { community?: Community } => ({}));

/** All that people have said to each other. What was said before the sandbox began is made when somebody first reads it. */
export const communityOf = (place: Place): Community => (known(place.world).community ??= writePast(place));
