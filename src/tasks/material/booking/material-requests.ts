import type { MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';

/** Tells the server of material. The material's own part of the application provides it. */
export abstract class MaterialRequests {
  abstract sendMaterialOrderRequest(order: MaterialOrder): void;
  /** Done when the requests are stored on the device. */
  abstract sendMaterialBookingRequests(postings: readonly MaterialPosting[]): Promise<void>;
}
