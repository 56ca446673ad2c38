import { and, eq, ne, sql } from 'drizzle-orm'
import { db } from '../database'
import { merchantSections, merchantServices } from '../tables'

/** What a merchant shows riders of itself. */

export const offeredServices = (merchantId: string) => db.select({ service_name: merchantServices.serviceName, service_introduce: sql<string>`ifnull(${merchantServices.serviceIntroduce}, '')` })
  .from(merchantServices).where(and(eq(merchantServices.merchantId, merchantId), ne(merchantServices.delFlag, 2))).orderBy(merchantServices.id).all()

export const introductionOf = (merchantId: string) => db.select({ section_type: merchantSections.sectionType, section_content: merchantSections.sectionContent })
  .from(merchantSections).where(eq(merchantSections.merchantId, merchantId)).orderBy(merchantSections.position).all()
