import { oncePerWorld } from '../user/oncePerWorld';
import { writePast } from './past/writePast';
import type { Community, CommunityContext } from './records';

const known = oncePerWorld((): { community?: Community } => ({}));

/** Content of the community. Creates the demo content on first use. */
export const communityOf = (place: CommunityContext): Community =>
  (known(place.world).community ??= writePast(place));
