import { openPublicLink } from '@/share/publicLink';

/**
 * Links to a bot's page or short links to a share, without punctuation that follows. The length limit prevents quadratic
 * backtracking.
 */
const botLinks = /https?:\/\/[^\s?#]{1,200}\/(?:copy_bot|s|a|sr)\/\S*[\w-]/gi;

/** Opens the first link to a published bot in a text. Returns false if there is none. */
export const openPastedBot = (text: string): boolean => (text.match(botLinks) ?? []).some(openPublicLink);
