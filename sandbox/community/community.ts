import { oncePerWorld } from '../user/oncePerWorld';
import { writePast } from './past/writePast';
import type { Community, Place } from './records';

const known = oncePerWorld((): { community?: Community } => ({}));

/** Content of the community. Creates the demo content on first use. */
export const communityOf = (place: Place): Community => (known(place.world).community ??= writePast(place));
