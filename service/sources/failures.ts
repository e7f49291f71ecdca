import { Failure } from '../failure';

/** Nobody is there to ask: there is no key, or it was refused. */
export const notAvailable = () =>
  new Failure(503, 'integration_unavailable', 'errors.integration_unavailable');

/** The site has trouble, or answers with what can't be read. */
export const troubleThere = () => new Failure(502, 'integration_upstream', 'errors.integration_upstream');
