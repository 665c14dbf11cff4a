import { isRecord } from '@/network/values';

/** An offer, with a link to a page of the app or a website. */
export interface ActivityContent {
  title: string;
  content?: string;
  image?: string;
  url?: string;
}

const textOf = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined);

/** Parses an offer of the servers. Undefined if it has no text. */
export const readActivityContent = (sent: unknown): ActivityContent | undefined => {
  const { title, content, image, url } = isRecord(sent) ? sent : { title: sent };
  const [head, text] = [textOf(title), textOf(content)];
  const more = { image: textOf(image), url: textOf(url) };
  if (head) return { title: head, content: text, ...more };
  return text ? { title: text, ...more } : undefined;
};
