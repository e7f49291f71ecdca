/*
 * Running this module calls fetchForService once; it exports nothing.
 */
import { fetchForService } from './library/saveBeside';

fetchForService();
