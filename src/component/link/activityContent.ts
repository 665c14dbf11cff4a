import { isRecord } from '@/network/values';

/** What an offer says, and where more of it stands: a page of the app, or a web address. */
export interface ActivityContent {
  title: string;
  content?: string;
  image?: string;
  url?: string;
}

const textOf = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined);

/** An offer as the servers send it, for a pair, on the home page or as a pop-up; nothing when it says nothing. */
export const readActivityContent = (sent: unknown): ActivityContent | undefined => {
  const { title, content, image, url } = isRecord(sent) ? sent : { title: sent };
  const [head, text] = [textOf(title), textOf(content)];
  const more = { image: textOf(image), url: textOf(url) };
  if (head) return { title: head, content: text, ...more };
  return text ? { title: text, ...more } : undefined;
};
