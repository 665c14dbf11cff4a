import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { catchError, map, merge, type Observable, of } from 'rxjs';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { checkReply } from '@/network/request/reply';
import { send } from '@/network/request/send';
import { isRecord } from '@/network/values';

export interface HostCheck {
  host: string;
  isInUse: boolean;
  state: 'checking' | 'reachable' | 'unreachable';
  /** How long the answer took, in milliseconds. */
  time?: number;
}

/** The servers that the app could use: the one in use, and the backups. */
const hostsToCheck = () => {
  const { config, backups } = HostConfigManager.shared;
  return [
    { host: config.publicApiHost, url: `${config.publicApiHost}/timestamp/`, isInUse: true },
    { host: config.configHost, url: `${config.configHost}/host_config.json`, isInUse: true },
    ...backups.map((host) => ({ host, url: `${host}/host_config.json`, isInUse: false })),
  ];
};
type Candidate = ReturnType<typeof hostsToCheck>[number];

const check = ({ host, url, isInUse }: Candidate): Observable<HostCheck> => {
  const start = Date.now();
  return send({ url, timeout: 5000, headers: { 'Cache-Control': 'no-cache' } }).pipe(
    map((reply): HostCheck => {
      // The sign-in page of a public network answers for every host.
      if (!isRecord(checkReply(reply))) throw reply;
      return { host, isInUse, state: 'reachable', time: Date.now() - start };
    }),
    catchError(() => of<HostCheck>({ host, isInUse, state: 'unreachable' })),
  );
};

const waiting = () =>
  hostsToCheck().map(({ host, isInUse }): HostCheck => ({ host, isInUse, state: 'checking' }));

/** Asks all servers side by side, and tells each answer as it comes. */
const checkAll = (tell: Dispatch<SetStateAction<HostCheck[]>>) =>
  merge(...hostsToCheck().map(check)).subscribe((answer) =>
    tell((all) => all.map((one) => (one.host === answer.host ? answer : one))),
  );

/** How each server answers, asked when the page opens and again on demand. */
export const useHostChecks = () => {
  const [checks, setChecks] = useState(waiting);
  useEffect(() => {
    const answers = checkAll(setChecks);
    return () => answers.unsubscribe();
  }, []);
  const checkAgain = () => {
    setChecks(waiting());
    checkAll(setChecks);
  };
  return { checks, checkAgain };
};
