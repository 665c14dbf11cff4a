// What the account offers to the other areas by name. Its data hooks are imported from where they are.
export { TrelmSources } from './deviceKeys/TrelmSources';
export { DwChannel } from './verification/vocabulary/DwChannel';
