import { parseJson } from './parseJson';

export interface HttpRequest {
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  url: string;
  params?: Record<string, unknown>;
  /** Strings and bytes are sent unchanged, other values as JSON. */
  data?: unknown;
  /** Return the response as bytes. */
  givesBytes?: boolean;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  /** Milliseconds. */
  timeout?: number;
  /** Called with values from 0 to 1 while the response arrives. Not for `givesBytes`, nor if its length is unknown. */
  onProgress?: (share: number) => void;
}

export interface HttpReply {
  status: number;
  headers: Record<string, string>;
  /** Parsed JSON, a string, or bytes if requested. */
  data: unknown;
}

/** A request that timed out (ECONNABORTED), had no response (ERR_NETWORK), or has an error status (ERR_BAD_RESPONSE). */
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

/** Keeps the slash of pairs: queries may contain it, and the servers include it in signatures. */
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

/** Reads the response as text, and reports the progress. */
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
    // `length` counts the compressed bytes, `arrived` the decompressed ones, which can be more.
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
  const abortRequest = () => abort.abort();
  // An aborted signal emits no further event.
  if (signal?.aborted) abortRequest();
  signal?.addEventListener('abort', abortRequest);
  let hasTimedOut = false;
  const timer = setTimeout(() => {
    hasTimedOut = true;
    abortRequest();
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
    if (hasTimedOut) throw new HttpError('ECONNABORTED', `timeout of ${timeout}ms exceeded`);
    // Also thrown if `signal` has aborted the request.
    throw new HttpError('ERR_NETWORK', 'Network Error');
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', abortRequest);
  }
};

/** Sends all requests of the app. `timeout`: milliseconds, for requests that have no own one. */
export const httpClient = { timeout: 15_000, getUri, request };
