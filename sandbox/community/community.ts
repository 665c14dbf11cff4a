// Stores the content of the simulated community.

import { oncePerWorld } from '../core/oncePerWorld';
import { writePast } from './past/writePast';
import type { Community, CommunityContext } from './records';

const communityIn = oncePerWorld((): { community?: Community } => ({}));

/** Content of the community. Creates the demo content on first use. */
export const communityOf = (context: CommunityContext): Community =>
  (communityIn(context.world).community ??= writePast(context));
