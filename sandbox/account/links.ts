// Simulates the confirmation links that users receive.

import { randomBytes } from 'node:crypto';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { type Addresses, addressFor, type CodeType, deliver } from './codes';

const openedLinksIn = oncePerWorld(() => new Map<string, boolean>());

/** Sends a link that confirms a transaction, and returns its id. */
export const sendLink = (world: World, addresses: Addresses, type: CodeType): string => {
  const id = randomBytes(8).toString('hex');
  const to = addressFor(addresses, type);
  openedLinksIn(world).set(id, false);
  deliver(world, { id, to, type, code: `/sandbox/links/${id}`, action: 'hyperlink' });
  return id;
};

/** Opens a link like the user would. Returns false if the id is unknown. */
export const openLink = (world: World, id: string): boolean => {
  const openedLinks = openedLinksIn(world);
  if (openedLinks.has(id)) openedLinks.set(id, true);
  return isLinkOpened(world, id);
};

export const isLinkOpened = (world: World, id: string): boolean => openedLinksIn(world).get(id) ?? false;
