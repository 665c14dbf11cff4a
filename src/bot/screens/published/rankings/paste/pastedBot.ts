import { followPublicLink } from '@/share/followLink';

/**
 * Long links name the bot, short ones its share. Up to what a sentence adds behind it. Without a bound, a long text of nothing
 * but beginnings would be read over and over.
 */
const botLinks = /https?:\/\/[^\s?#]{1,200}\/(?:copy_bot|s|a|sr)\/\S*[\w-]/gi;

/** Opens the published bot to whose page a text has a link, as messages that share one do. Gives false where it has none. */
export const openPastedBot = (text: string): boolean => (text.match(botLinks) ?? []).some(followPublicLink);
