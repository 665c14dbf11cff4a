import { useSheets } from './appSheet';

/** What the sheets hold, without their motion. One that closes stays, as nothing tells that its motion is over. */
export const SheetsForTests = () => useSheets().map(({ id, content }) => <div key={id}>{content}</div>);
