import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { HttpError, type HttpReply, type HttpRequest, httpClient } from '@/platform/connection/httpClient';
import { apiRequest } from './apiRequest';
import type { SessionStep } from './SessionStep';

beforeEach(() => setDependenciesForTests('http://127.0.0.1'));

const step = (data: unknown, others: object = {}) => ({
  code: 0,
  data: { session_id: 'a', data, ...others },
});
const done = { code: 0, data: { done: true, data: 'result' } };
const timeOut = new HttpError('ECONNABORTED', 'timeout of 15000ms exceeded');
const failed = (status: number, data: unknown) =>
  new HttpError('ERR_BAD_RESPONSE', `Request failed with status code ${status}`, {
    status,
    headers: {},
    data,
  });

/** Plays replies one after another, and tells the requests. */
const play = (...replies: unknown[]) => {
  const requests: HttpRequest[] = [];
  vi.spyOn(httpClient, 'request').mockImplementation(async (request): Promise<HttpReply> => {
    requests.push(request);
    const data = replies.shift();
    if (data instanceof HttpError) throw data;
    return { status: 200, headers: {}, data };
  });
  return requests.map.bind(requests);
};

const ask = (path = 'account/login_v3', answer: object = {}) => {
  const handler = vi.fn((_step: SessionStep, next: (answer: Record<string, unknown>) => void) =>
    next({ ...answer }),
  );
  return { result: apiRequest('http://host', path, { lang: 'en' }, {}, handler), handler };
};

test('a conversation keeps its session id and its language from the first request to the result', async () => {
  const requests = play(step({ nonce: 1 }), { code: 0, data: { data: {} } }, done);
  const { result, handler } = ask(undefined, { code: 5 });
  expect(await result).toBe('result');
  expect(handler.mock.calls[0]?.[0]).toMatchObject({ data: { nonce: 1, lang: 'en' } });
  expect(requests(({ data }) => JSON.parse(String(data)))).toEqual([
    { lang: 'en', version: '2.0' },
    { code: 5, session_id: 'a' },
    { code: 5, session_id: 'a' },
  ]);
});

const wrongCode = { code: -4209, message: 'wrong' };
const gone = { code: -4209, message: 'session not existed: a' };

test.each<[string, unknown[], object, string?]>([
  ['another session id', [step({}), step({}, { session_id: 'b' })], { message: 'seesion_id not matched' }],
  ['a refusal before any step', [wrongCode], wrongCode],
  ['a refusal on an impatient path', [step({}), wrongCode], wrongCode, 'account/change_password'],
  ['a session that has ended', [step({}), gone], gone],
  ['two time-outs', [timeOut, timeOut], { code: -99998, message: timeOut.message }],
  ['no connection', [new HttpError('ERR_NETWORK', 'Network Error')], { code: -99900 }],
  ['HTTP 401 with a reply', [failed(401, { code: -16202, message: 'expired' })], { code: -16202 }],
  ['HTTP 403', [failed(403, wrongCode)], { code: -99999, message: 'too many requests' }],
  ['HTTP 429 with a page', [failed(429, '<html>')], { code: -99999 }],
  ['HTTP 404 with a page', [failed(404, '<html>')], { code: 404 }],
  ['HTTP 408', [failed(408, '')], { code: -99900 }],
  ['HTTP 500', [failed(500, wrongCode)], { code: -99900 }],
  ['a plain text', ['oops'], { code: -99900, message: 'unexpected response: oops' }],
  ['half a reply', ['{"code":0,"data":{"access_token":"abc'], { message: 'unexpected response: …' }],
])('%s ends the call', async (_, replies, error, path) => {
  play(...replies);
  await expect(ask(path).result).rejects.toMatchObject(error);
});

test('one time-out is forgiven', async () => {
  play(timeOut, done);
  expect(await ask().result).toBe('result');
});

test('an answer that was lost or turned away is asked for again where the user has typed it; a captcha alone is not', async () => {
  const lost = new HttpError('ERR_NETWORK', 'Network Error');
  play(step({}, { require: ['email_code', 'captcha'] }), lost, failed(502, ''), failed(429, ''), done);
  const typed = ask();
  expect(await typed.result).toBe('result');
  expect(typed.handler.mock.calls.map(([{ verify_failed }]) => verify_failed?.code)).toEqual([
    undefined,
    -99900,
    -99900,
    -99999,
  ]);
  play(step({}, { require: ['recaptcha'] }), lost);
  await expect(ask().result).rejects.toMatchObject({ code: -99900 });
});

test('a refusal after a lost answer ends the conversation, which may be a step further', async () => {
  const lost = new HttpError('ERR_NETWORK', 'Network Error');
  play(step({}, { require: ['email_code'] }), lost, wrongCode);
  await expect(ask().result).rejects.toMatchObject({ message: 'session not existed' });
  play(step({}, { require: ['email_code'] }), lost, { code: -1, message: 'no such field' });
  await expect(ask().result).rejects.toMatchObject({ message: 'session not existed' });
  play(step({}, { require: ['email_code'] }), timeOut, wrongCode);
  await expect(ask().result).rejects.toMatchObject({ message: 'session not existed' });
});

test.each([
  ['without a server value', ['verify_password'], 'can not be proved'],
  ['without a key to encipher with', ['password_secret'], 'PEM'],
])('a password can not be proved %s, and is not sent', async (_, require, message) => {
  const requests = play(step({ salt: 'ab', user_id: '1' }, { require }), done);
  await expect(ask(undefined, { password: 'secret' }).result).rejects.toThrow(message);
  expect(requests(({ data }) => data)).toHaveLength(1);
});

test('a request without a handler does not wait for an answer', async () => {
  play(step({}));
  await expect(apiRequest('http://host', 'account/logout')).rejects.toThrow('does not expect');
});

test('a signed request is signed over what is sent', async () => {
  const requests = play(done);
  const calcEnvSign = vi.fn((text: string) => of(`signed ${text.length}`));
  await apiRequest('http://host', 'otp/unbind', { calcEnvSign }, {}, undefined, 'token');
  const [sent] = requests(({ url, data, headers }) => ({ url, data, headers }));
  const [path, query] = String(sent?.url).replace('http://host', '').split('?');
  expect(calcEnvSign).toHaveBeenCalledWith(`POST${path}${query}{"version":"2.0"}`);
  expect(sent?.headers).toMatchObject({
    Authorization: 'Bearer token',
    'X-Signature': expect.stringMatching(/^signed /),
  });
});

test('a build that can sign nothing sends no empty signature', async () => {
  const requests = play(done);
  await apiRequest('http://host', 'otp/unbind', { calcEnvSign: () => of('') }, {}, undefined, 'token');
  expect(requests(({ headers }) => headers)[0]).not.toHaveProperty('X-Signature');
});
