import { isRecord } from '@/network/values';

/** An offer, with a link to a page of the app or a website. */
export interface ActivityContent {
  title: string;
  content?: string;
  image?: string;
  url?: string;
}

const textOf = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined);

/** Parses an offer of the servers: a record, or only its title. Undefined if it has no text. */
export const readActivityContent = (response: unknown): ActivityContent | undefined => {
  const { title, content, image, url } = isRecord(response) ? response : { title: response };
  const [heading, text] = [textOf(title), textOf(content)];
  const imageAndLink = { image: textOf(image), url: textOf(url) };
  if (heading) return { title: heading, content: text, ...imageAndLink };
  // Without a title, the content is the title.
  return text ? { title: text, ...imageAndLink } : undefined;
};
