// Lists the simulated services of the community.

import type { Service } from '../core/service';
import { botFeedServices } from './botFeedService';
import { commentServices } from './commentService';
import { contentService } from './contentService';
import { discoverServices } from './discover/discoverServices';
import { faceService } from './faces';
import { messageServices } from './messages/messageServices';
import { peopleServices } from './peopleServices';
import { roleSwitch } from './rights';

export const communityServices: Service[] = [
  ...botFeedServices,
  ...commentServices,
  contentService,
  ...discoverServices,
  faceService,
  ...messageServices,
  ...peopleServices,
  // Lets tests change the demo user's role, for instance to an expert.
  roleSwitch,
];
