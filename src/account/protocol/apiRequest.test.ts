import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { HttpError, type HttpReply, type HttpRequest, httpClient } from '@/platform/connection/httpClient';
import { apiRequest } from './apiRequest';
import type { SessionStep } from './SessionStep';

beforeEach(() => setDependenciesForTests('http://127.0.0.1'));

/** A response that asks for the next step of a session, which the handler has to answer. */
const step = (data: unknown, otherFields: object = {}) => ({
  code: 0,
  data: { session_id: 'a', data, ...otherFields },
});
const done = { code: 0, data: { done: true, data: 'result' } };
const timeOut = new HttpError('ECONNABORTED', 'timeout of 15000ms exceeded');
/** The connection has failed, so the app doesn't know whether the server has processed the request. */
const lost = new HttpError('ERR_NETWORK', 'Network Error');
const httpErrorOf = (status: number, data: unknown) =>
  new HttpError('ERR_BAD_RESPONSE', `Request failed with status code ${status}`, {
    status,
    headers: {},
    data,
  });

/** Simulates the responses, one per request. Returns the recorded requests. */
const mockResponses = (...responses: unknown[]) => {
  const requests: HttpRequest[] = [];
  vi.spyOn(httpClient, 'request').mockImplementation(async (request): Promise<HttpReply> => {
    requests.push(request);
    const data = responses.shift();
    if (data instanceof HttpError) throw data;
    return { status: 200, headers: {}, data };
  });
  return requests;
};

/** Runs a session whose handler submits `answer` at each step. The default path lets the user repeat a rejected step. */
const runSession = (path = 'account/login_v3', answer: object = {}) => {
  const handler = vi.fn((_step: SessionStep, submitAnswer: (answer: Record<string, unknown>) => void) =>
    submitAnswer({ ...answer }),
  );
  // The empty object means that there are no keys for a password proof.
  return { result: apiRequest('http://host', path, { lang: 'en' }, {}, handler), handler };
};

test('a session keeps its id and language from the first request to the result', async () => {
  // The second step has no session id, so the first one is kept.
  const requests = mockResponses(step({ nonce: 1 }), { code: 0, data: { data: {} } }, done);
  const { result, handler } = runSession(undefined, { code: 5 });
  expect(await result).toBe('result');
  expect(handler.mock.calls[0]?.[0]).toMatchObject({ data: { nonce: 1, lang: 'en' } });
  expect(requests.map(({ data }) => JSON.parse(String(data)))).toEqual([
    { lang: 'en', version: '2.0' },
    { code: 5, session_id: 'a' },
    { code: 5, session_id: 'a' },
  ]);
});

// Both have the same code: only the message shows that the session has expired.
const wrongCode = { code: -4209, message: 'wrong' };
const sessionGone = { code: -4209, message: 'session not existed: a' };

// Codes that the app itself assigns to requests without a valid response.
const timedOut = -99998;
/** By a rate limit or firewall. */
const blocked = -99999;
const noValidResponse = -99900;

test.each<[string, unknown[], object, string?]>([
  [
    'a different session id',
    [step({}), step({}, { session_id: 'b' })],
    { message: 'seesion_id not matched' },
  ],
  ['an error before any step', [wrongCode], wrongCode],
  [
    'a rejected answer on a path without retries',
    [step({}), wrongCode],
    wrongCode,
    'account/change_password',
  ],
  ['an expired session', [step({}), sessionGone], sessionGone],
  ['two timeouts', [timeOut, timeOut], { code: timedOut, message: timeOut.message }],
  ['a timeout whose retry is blocked', [timeOut, httpErrorOf(429, '')], { code: timedOut }],
  ['no connection', [lost], { code: noValidResponse }],
  [
    'HTTP 401 with an error object',
    [httpErrorOf(401, { code: -16202, message: 'expired' })],
    { code: -16202 },
  ],
  // 403 and 429 count as rate limits, whatever the body contains.
  ['HTTP 403', [httpErrorOf(403, wrongCode)], { code: blocked, message: 'too many requests' }],
  ['HTTP 429 with an HTML page', [httpErrorOf(429, '<html>')], { code: blocked }],
  ['HTTP 404 with an HTML page', [httpErrorOf(404, '<html>')], { code: 404 }],
  ['HTTP 408', [httpErrorOf(408, '')], { code: noValidResponse }],
  ['HTTP 500', [httpErrorOf(500, wrongCode)], { code: noValidResponse }],
  ['a plain text response', ['oops'], { code: noValidResponse, message: 'unexpected response: oops' }],
  // Errors omit objects in the response, which may contain a token.
  ['a truncated response', ['{"code":0,"data":{"access_token":"abc'], { message: 'unexpected response: …' }],
])('rejects after %s', async (_, responses, error, path) => {
  mockResponses(...responses);
  await expect(runSession(path).result).rejects.toMatchObject(error);
});

test('retries once after a timeout', async () => {
  mockResponses(timeOut, done);
  expect(await runSession().result).toBe('result');
});

test('after a lost or blocked request, asks for the typed input again', async () => {
  mockResponses(
    step({}, { require: ['email_code', 'captcha'] }),
    lost,
    httpErrorOf(502, ''),
    httpErrorOf(429, ''),
    done,
  );
  const { result, handler } = runSession();
  expect(await result).toBe('result');
  // Each call after the first one contains the previous error.
  expect(handler.mock.calls.map(([{ verify_failed }]) => verify_failed?.code)).toEqual([
    undefined,
    noValidResponse,
    noValidResponse,
    blocked,
  ]);
});

test('after a lost request, fails if the step required only a captcha', async () => {
  mockResponses(step({}, { require: ['recaptcha'] }), lost);
  await expect(runSession().result).rejects.toMatchObject({ code: noValidResponse });
});

test('ends the session if an answer is rejected after a lost response, as the session may be one step ahead', async () => {
  const codeStep = step({}, { require: ['email_code'] });
  // The app sets this message itself, so that the user is asked to start again.
  const sessionEnded = { message: 'session not existed' };
  mockResponses(codeStep, lost, wrongCode);
  await expect(runSession().result).rejects.toMatchObject(sessionEnded);
  mockResponses(codeStep, lost, { code: -1, message: 'no such field' });
  await expect(runSession().result).rejects.toMatchObject(sessionEnded);
  // A timeout is retried at once; here, the retry is rejected.
  mockResponses(codeStep, timeOut, wrongCode);
  await expect(runSession().result).rejects.toMatchObject(sessionEnded);
});

test.each([
  ['without the public value of the server', ['verify_password'], 'can not be proved'],
  ['without an encryption key', ['password_secret'], 'PEM'],
])('fails %s instead of sending the password', async (_, require, message) => {
  const requests = mockResponses(step({ salt: 'ab', user_id: '1' }, { require }), done);
  await expect(runSession(undefined, { password: 'secret' }).result).rejects.toThrow(message);
  // Only the first request was sent, but not the answer with the password.
  expect(requests).toHaveLength(1);
});

test('fails if a step requires input but the request has no handler', async () => {
  mockResponses(step({}));
  await expect(apiRequest('http://host', 'account/logout')).rejects.toThrow('does not expect');
});

test('signs exactly what is sent', async () => {
  const requests = mockResponses(done);
  const calcEnvSign = vi.fn((text: string) => of(`signed ${text.length}`));
  await apiRequest('http://host', 'otp/unbind', { calcEnvSign }, {}, undefined, 'token');
  const [sent] = requests;
  const [path, query] = String(sent?.url).replace('http://host', '').split('?');
  expect(calcEnvSign).toHaveBeenCalledWith(`POST${path}${query}{"version":"2.0"}`);
  expect(sent?.headers).toMatchObject({
    Authorization: 'Bearer token',
    'X-Signature': expect.stringMatching(/^signed /),
  });
});

test('omits the signature if the build has no secret', async () => {
  const requests = mockResponses(done);
  await apiRequest('http://host', 'otp/unbind', { calcEnvSign: () => of('') }, {}, undefined, 'token');
  expect(requests[0]?.headers).not.toHaveProperty('X-Signature');
});
