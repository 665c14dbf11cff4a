import { parseJson } from './parseJson';

export interface HttpRequest {
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  url: string;
  params?: Record<string, unknown>;
  /** A text goes as it is, and so do bytes; anything else as JSON. */
  data?: unknown;
  /** The reply is no text: its data are the bytes as they came. */
  givesBytes?: boolean;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  /** Milliseconds after which the request is given up. */
  timeout?: number;
  /** Told from 0 to 1 while the reply arrives, where its length is known. */
  onProgress?: (share: number) => void;
}

export interface HttpReply {
  status: number;
  headers: Record<string, string>;
  /** Parsed where it is JSON, else the text, or the bytes that were asked for. */
  data: unknown;
}

/** A request that went wrong: on the way, or with a reply that is no success. */
export class HttpError extends Error {
  override name = 'HttpError';
  constructor(
    readonly code: 'ECONNABORTED' | 'ERR_NETWORK' | 'ERR_BAD_RESPONSE',
    message: string,
    readonly response?: HttpReply,
  ) {
    super(message);
  }
}

/** A pair's "/" stays as it is: queries may hold it, and the servers sign it so. */
const encode = (name: string, value: unknown): string => {
  const text = typeof value === 'object' ? JSON.stringify(value) : String(value);
  return `${encodeURIComponent(name)}=${encodeURIComponent(text).replaceAll('%2F', '/')}`;
};

const getUri = ({ url, params = {} }: Pick<HttpRequest, 'url' | 'params'>): string => {
  const query = Object.entries(params)
    .filter(([, value]) => value !== undefined && value !== null)
    .flatMap(([name, value]) =>
      Array.isArray(value) ? value.map((item) => encode(`${name}[]`, item)) : encode(name, value),
    )
    .join('&');
  if (!query) return url;
  return url + (url.includes('?') ? '&' : '?') + query;
};

const parse = (text: string): unknown => {
  try {
    return parseJson(text);
  } catch {
    return text;
  }
};

/** The reply's text, telling how much of it has arrived. */
const readText = async (reply: Response, onProgress?: (share: number) => void): Promise<string> => {
  const length = Number(reply.headers.get('content-length'));
  if (!onProgress || !reply.body || !length) return await reply.text();
  const decoder = new TextDecoder();
  const reader = reply.body.getReader();
  let text = '';
  let arrived = 0;
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    arrived += part.value.length;
    text += decoder.decode(part.value, { stream: true });
    onProgress(Math.min(arrived / length, 1));
  }
  return text + decoder.decode();
};

const bodyOf = (data: unknown): string | Uint8Array<ArrayBuffer> | undefined => {
  if (data === undefined || typeof data === 'string') return data;
  return data instanceof Uint8Array ? new Uint8Array(data) : JSON.stringify(data);
};

const request = async ({ method = 'GET', data, headers, signal, onProgress, ...rest }: HttpRequest) => {
  const { givesBytes = false, timeout = httpClient.timeout, ...target } = rest;
  const abort = new AbortController();
  const giveUp = () => abort.abort();
  signal?.addEventListener('abort', giveUp);
  let isLate = false;
  const timer = setTimeout(() => {
    isLate = true;
    giveUp();
  }, timeout);
  try {
    const reply = await fetch(getUri(target), { method, headers, body: bodyOf(data), signal: abort.signal });
    const areBytes = givesBytes && reply.ok;
    const read: HttpReply = {
      status: reply.status,
      headers: Object.fromEntries(reply.headers.entries()),
      data: areBytes ? new Uint8Array(await reply.arrayBuffer()) : parse(await readText(reply, onProgress)),
    };
    if (reply.ok) return read;
    throw new HttpError('ERR_BAD_RESPONSE', `Request failed with status code ${reply.status}`, read);
  } catch (error) {
    if (error instanceof HttpError) throw error;
    if (isLate) throw new HttpError('ECONNABORTED', `timeout of ${timeout}ms exceeded`);
    throw new HttpError('ERR_NETWORK', 'Network Error');
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', giveUp);
  }
};

/** The one client through which every request leaves the app. */
export const httpClient = { timeout: 15_000, getUri, request };
