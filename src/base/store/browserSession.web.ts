// A session lasts until the browser is closed. Its id is stored in two cookies, and both are needed. The browser deletes
// `session_mark` when it closes, unless it is set to continue where the user left off. In that case, `session_pulse` expires.

/** Seconds without the app after which `session_pulse` expires. */
const maxAbsence = 600;

const readCookie = (name: string) =>
  document.cookie
    .split('; ')
    .find((entry) => entry.startsWith(`${name}=`))
    ?.slice(name.length + 1);

const readCookies = (): string | undefined => {
  const [mark, pulse] = [readCookie('session_mark'), readCookie('session_pulse')];
  return mark && pulse && `${mark}/${pulse}`;
};
const writeCookies = (sessionId: string) => {
  const [mark, pulse] = sessionId.split('/');
  const attributes = `; path=/; samesite=strict${location.protocol === 'https:' ? '; secure' : ''}`;
  document.cookie = `session_mark=${mark}${attributes}`;
  document.cookie = `session_pulse=${pulse}${attributes}; max-age=${maxAbsence}`;
};

/** Kept to restore the cookies if the browser has paused this page until they expired. */
let lastSessionId: string | undefined;
export const readSessionId = () => (lastSessionId = readCookies() ?? lastSessionId);

let renewal: ReturnType<typeof setInterval> | undefined;
/** Renews the cookies, and continues to do so while the page is open. */
export const extendSession = () => {
  const sessionId = readSessionId();
  if (sessionId) writeCookies(sessionId);
  renewal ??= setInterval(extendSession, 60_000);
};

/** Returns the id of the session, and starts one if there is none. */
export const requireSessionId = (): string => {
  const sessionId = readSessionId() ?? `${crypto.randomUUID()}/${crypto.randomUUID()}`;
  lastSessionId = sessionId;
  extendSession();
  return sessionId;
};
