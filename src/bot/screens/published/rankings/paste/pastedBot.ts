import { followPublicLink } from '@/share/followLink';

/** Up to what a sentence adds behind it. */
const botLinks = /https?:\/\/[^\s?#]*\/copy_bot\/\S*[\w-]/gi;

/** Opens the published bot to whose page a text has a link, as messages that share one do. Gives false where it has none. */
export const openPastedBot = (text: string): boolean => (text.match(botLinks) ?? []).some(followPublicLink);
