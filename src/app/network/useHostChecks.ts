import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { catchError, map, merge, type Observable, of } from 'rxjs';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { requireSuccessfulReply } from '@/network/request/reply';
import { send } from '@/network/request/send';
import { isRecord } from '@/network/values';

export interface HostCheck {
  host: string;
  /** False for backup hosts. */
  isInUse: boolean;
  state: 'checking' | 'reachable' | 'unreachable';
  /** Response time in milliseconds. Undefined unless the host is reachable. */
  time?: number;
}

/** The current hosts, and the backups, which provide a new list of hosts if the current ones can't be reached. */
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
      // The login page of a public Wi-Fi responds for every host, but with HTML.
      if (!isRecord(requireSuccessfulReply(reply))) throw reply;
      return { host, isInUse, state: 'reachable', time: Date.now() - start };
    }),
    catchError(() => of<HostCheck>({ host, isInUse, state: 'unreachable' })),
  );
};

const pendingChecks = () =>
  hostsToCheck().map(({ host, isInUse }): HostCheck => ({ host, isInUse, state: 'checking' }));

/** Checks all hosts in parallel, and reports each result as it arrives. */
const checkAll = (update: Dispatch<SetStateAction<HostCheck[]>>) =>
  merge(...hostsToCheck().map(check)).subscribe((result) =>
    update((all) => all.map((one) => (one.host === result.host ? result : one))),
  );

/** Connection status of all hosts. Checked when the page opens, and again on request. */
export const useHostChecks = () => {
  const [checks, setChecks] = useState(pendingChecks);
  useEffect(() => {
    const subscription = checkAll(setChecks);
    return () => subscription.unsubscribe();
  }, []);
  const checkAgain = () => {
    setChecks(pendingChecks());
    checkAll(setChecks);
  };
  return { checks, checkAgain };
};
