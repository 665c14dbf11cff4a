import { isRecord } from '@/network/values';

/** What an activity of a pair says, and where more of it stands. */
export interface ActivityContent {
  title: string;
  content?: string;
  url?: string;
}

const textOf = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined);

/** The banner or the pop-up of an activity as the servers send it; nothing when it says nothing. */
export const readActivityContent = (sent: unknown): ActivityContent | undefined => {
  const { title, content, url } = isRecord(sent) ? sent : { title: sent };
  const [head, text] = [textOf(title), textOf(content)];
  if (head) return { title: head, content: text, url: textOf(url) };
  return text ? { title: text, url: textOf(url) } : undefined;
};
