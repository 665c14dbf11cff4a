import { randomBytes } from 'node:crypto';
import type { World } from '../core/service';
import { oncePerWorld } from '../user/oncePerWorld';
import { type Addresses, addressFor, type CodeType, deliver } from './codes';

const openedIn = oncePerWorld(() => new Map<string, boolean>());

/** Puts a link into the mail box by which the user confirms a transaction, and gives its id. */
export const sendLink = (world: World, addresses: Addresses, type: CodeType): string => {
  const id = randomBytes(8).toString('hex');
  const to = addressFor(addresses, type);
  openedIn(world).set(id, false);
  deliver(world, { id, to, type, code: `/sandbox/links/${id}`, action: 'hyperlink' });
  return id;
};

/** The user opens a link; nothing happens with one that was never sent. */
export const openLink = (world: World, id: string): boolean => {
  const opened = openedIn(world);
  if (opened.has(id)) opened.set(id, true);
  return isLinkOpened(world, id);
};

export const isLinkOpened = (world: World, id: string): boolean => openedIn(world).get(id) ?? false;
