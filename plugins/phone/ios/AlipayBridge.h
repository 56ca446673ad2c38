#import <Foundation/Foundation.h>

/// Alipay's SDK has no module that Swift could import.
@interface AlipayBridge : NSObject

+ (void)pay:(nonnull NSString *)order scheme:(nonnull NSString *)scheme answer:(nonnull void (^)(NSString *_Nonnull status))answer;
+ (void)comeBack:(nonnull NSURL *)link;

@end
