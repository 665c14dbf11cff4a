/*
 * Waits until the address has stayed the same for 500 ms, then requests the matching coins. Each
 * result is kept with its address, so the hook can tell during rendering whether it still applies,
 * and otherwise reports loading.
 */
import { useEffect, useState } from 'react';
import { switchMap, timer } from 'rxjs';
import { getMemeInfoFromAddress, type MemeInfo } from './coinInformation';

interface Result {
  loading: boolean;
  data?: readonly MemeInfo[];
  error?: unknown;
  /** Only after an error. */
  refetch?: () => void;
}

const minAddressLength = 20;
const debounceTime = 500;
const emptyResult: Result = { loading: false };

/** Searches meme coins by contract address while the user types. */
export const useMemeSearchFromAddress = ({ address }: { address: string }): Result => {
  const [last, setLast] = useState({ address: '', result: emptyResult });
  const [attempt, setAttempt] = useState(0);
  const isAddress = address.length >= minAddressLength;

  useEffect(() => {
    if (!isAddress) return undefined;
    const request = timer(debounceTime)
      .pipe(switchMap(() => getMemeInfoFromAddress({ contract_address: address })))
      .subscribe({
        next: (data) => setLast({ address, result: { loading: false, data } }),
        error: (error: unknown) => {
          const refetch = () => {
            // Clearing the address makes the hook report loading again, and the new attempt number
            // reruns the effect for an unchanged address.
            setLast({ address: '', result: emptyResult });
            setAttempt(attempt + 1);
          };
          setLast({ address, result: { loading: false, error, refetch } });
        },
      });
    // Runs on each change of the address, which cancels the pending timer or the request already
    // sent.
    return () => request.unsubscribe();
  }, [address, isAddress, attempt]);

  if (!isAddress) return emptyResult;
  // Don't return the coin of a previous address, as the user might open it.
  return last.address === address ? last.result : { loading: true };
};
